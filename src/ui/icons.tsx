import type { ReactNode, SVGProps } from 'react';

export interface IconProps {
  /** In pixels. */
  size?: number;
}

/** What the icons share. They only draw: the control around them carries the label. */
export const iconProps = {
  viewBox: '0 0 24 24',
  fill: 'none',
  stroke: 'currentColor',
  strokeWidth: 1.8,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
  className: 'icon',
} as const;

function icon(defaultSize: number, drawing: ReactNode, deviations?: SVGProps<SVGSVGElement>) {
  return function Icon({ size = defaultSize }: IconProps) {
    return (
      <svg {...iconProps} {...deviations} width={size} height={size} aria-hidden="true">
        {drawing}
      </svg>
    );
  };
}

export const ReceiptIcon = icon(
  22,
  <>
    <path d="M6 3h12v17.6l-2-1.5-2 1.5-2-1.5-2 1.5-2-1.5-2 1.5Z" />
    <path d="M9.2 8h5.6M9.2 12h5.6" />
  </>,
);

export const TableIcon = icon(
  22,
  <>
    <rect x="7" y="7" width="10" height="10" rx="2.2" />
    <path d="M8.6 3.4q3.4-1 6.8 0M8.6 20.6q3.4 1 6.8 0M3.4 8.6q-1 3.4 0 6.8M20.6 8.6q1 3.4 0 6.8" />
  </>,
);

export const PotIcon = icon(
  22,
  <>
    <path d="M3.5 11h14M4.5 11v5.8a3 3 0 0 0 3 3h6a3 3 0 0 0 3-3V11M16.5 13.2h5" />
    <path d="M8 7.8c-.9-1.1.9-2 0-3.3M12.7 7.8c-.9-1.1.9-2 0-3.3" />
  </>,
);

export const ClockIcon = icon(
  22,
  <>
    <circle cx="12" cy="12" r="8.6" />
    <path d="M12 7.2V12l3.3 2" />
  </>,
);

export const GearIcon = icon(
  22,
  <>
    <path d="M10.39 5.29L10.78 2.88L13.22 2.88L13.61 5.29L15.61 6.12L17.58 4.69L19.31 6.42L17.88 8.39L18.71 10.39L21.12 10.78L21.12 13.22L18.71 13.61L17.88 15.61L19.31 17.58L17.58 19.31L15.61 17.88L13.61 18.71L13.22 21.12L10.78 21.12L10.39 18.71L8.39 17.88L6.42 19.31L4.69 17.58L6.12 15.61L5.29 13.61L2.88 13.22L2.88 10.78L5.29 10.39L6.12 8.39L4.69 6.42L6.42 4.69L8.39 6.12Z" />
    <circle cx="12" cy="12" r="2.8" />
  </>,
);

export const CutleryIcon = icon(
  34,
  <path d="M5 3v5.2a2.8 2.8 0 0 0 5.6 0V3M7.8 3v18M18.5 21V3c-2.6 1.2-4 4.2-4 7.6v3.2h4" />,
  { strokeWidth: 1.4 },
);

export const MenuIcon = icon(20, <path d="M4 7h16M4 12h16M4 17h16" />, { strokeWidth: 2 });

export const SearchIcon = icon(
  18,
  <>
    <circle cx="10.8" cy="10.8" r="6.3" />
    <path d="m15.5 15.5 4.7 4.7" />
  </>,
);

export const ImageIcon = icon(
  18,
  <>
    <rect x="3.5" y="5" width="17" height="14" rx="2.5" />
    <circle cx="8.6" cy="9.8" r="1.5" />
    <path d="m4.5 17 4.8-4.3 3.3 2.9 2.9-2.7 4.4 4" />
  </>,
);

export const GridIcon = icon(
  16,
  <>
    <rect x="4" y="4" width="6.5" height="6.5" rx="1.8" />
    <rect x="13.5" y="4" width="6.5" height="6.5" rx="1.8" />
    <rect x="4" y="13.5" width="6.5" height="6.5" rx="1.8" />
    <rect x="13.5" y="13.5" width="6.5" height="6.5" rx="1.8" />
  </>,
);

export const MoreIcon = icon(
  18,
  <>
    <circle cx="5.5" cy="12" r="1.9" />
    <circle cx="12" cy="12" r="1.9" />
    <circle cx="18.5" cy="12" r="1.9" />
  </>,
  { fill: 'currentColor', stroke: 'none' },
);

export const TrashIcon = icon(
  18,
  <path d="M4.5 6.5h15M9.5 6.3V4.2h5v2.1M6.5 6.5l.8 12.1a1.8 1.8 0 0 0 1.8 1.6h5.8a1.8 1.8 0 0 0 1.8-1.6l.8-12.1M10.2 10.5v6M13.8 10.5v6" />,
);

export const CashIcon = icon(
  20,
  <>
    <rect x="3" y="6.5" width="18" height="11" rx="2" />
    <circle cx="12" cy="12" r="2.5" />
    <path d="M6.3 10.8v2.4M17.7 10.8v2.4" />
  </>,
);

export const CardIcon = icon(
  20,
  <>
    <rect x="3" y="5.5" width="18" height="13" rx="2.5" />
    <path d="M3.5 10h17" strokeWidth="3" />
    <path d="M6.6 15h3.4" />
  </>,
);

export const QrIcon = icon(
  20,
  <>
    <rect x="4" y="4" width="5.6" height="5.6" rx="1" />
    <rect x="14.4" y="4" width="5.6" height="5.6" rx="1" />
    <rect x="4" y="14.4" width="5.6" height="5.6" rx="1" />
    <path d="M14.4 14.4h.01M17.2 14.4v2.8M20 14.4h.01M14.4 17.2v2.8M17.6 20h2.4M20 17.2h.01" />
  </>,
);

export const VoucherIcon = icon(
  20,
  <>
    <path d="M4 6.5h16v3.1a2.4 2.4 0 0 0 0 4.8v3.1H4v-3.1a2.4 2.4 0 0 0 0-4.8Z" />
    <path d="M12 9.3v1.6M12 13.1v1.6" />
  </>,
);

export const BedIcon = icon(
  20,
  <>
    <path d="M3.5 19V5.5M3.5 16h17v3M20.5 16v-2.7a2.5 2.5 0 0 0-2.5-2.5h-7.3V16" />
    <circle cx="7.1" cy="12.2" r="1.9" />
  </>,
);

type ChevronDirection = 'right' | 'left' | 'up' | 'down' | 'start' | 'end';

/** "start" and "end" follow the writing direction of the page. */
export function ChevronIcon({ size = 18, dir = 'right' }: IconProps & { dir?: ChevronDirection }) {
  return (
    <svg {...iconProps} className={`icon to-${dir}`} strokeWidth={2.2} width={size} height={size} aria-hidden="true">
      <path d="m9 5.5 6.5 6.5L9 18.5" />
    </svg>
  );
}
