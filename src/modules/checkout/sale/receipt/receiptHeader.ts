import type { Organization, PostalAddress } from '../../../../core/api/auth';
import type { ReceiptPrintJob } from '../../../../core/host/bridge';
import { asText, isRecord, trimmed } from '../../../../core/values';

/** How the venue wants its receipts, as set in the back office. */
export interface ReceiptSettings {
  logoText?: string;
  /** Positions matter: a blank first line stands for the venue's name. */
  headerLines?: unknown[];
  addressLines?: string[];
  taxId?: string;
  vatNumber?: string;
  footerLines?: string[];
  showTaxBreakdown?: boolean;
}

interface Venue {
  name?: string | null;
  address?: PostalAddress | null;
}

export interface ReceiptIdentity {
  displayName: string;
  legalName: string;
  address: PostalAddress;
  taxId?: string;
  vatNumber?: string;
  addressLines: string[];
}

export interface ReceiptHeader {
  logoText?: string;
  headerLines: string[];
  legalLine?: string;
  addressLines: string[];
  taxId?: string;
  vatNumber?: string;
  footerLines: string[];
}

const unlessEmpty = <T>(list: T[]): T[] | undefined => (list.length > 0 ? list : undefined);

const printable = (lines: readonly unknown[] = []): string[] => lines.flatMap((line) => trimmed(line) ?? []);

export function parseReceiptSettings(value: unknown): ReceiptSettings {
  if (!isRecord(value)) return {};
  const texts = (list: unknown) =>
    Array.isArray(list) ? unlessEmpty(list.filter((entry) => typeof entry === 'string')) : undefined;
  return {
    logoText: asText(value.logoText),
    headerLines: Array.isArray(value.headerLines) ? value.headerLines : undefined,
    addressLines: texts(value.addressLines),
    taxId: asText(value.taxId),
    vatNumber: asText(value.vatNumber),
    footerLines: texts(value.footerLines),
    showTaxBreakdown: typeof value.showTaxBreakdown === 'boolean' ? value.showTaxBreakdown : undefined,
  };
}

function normalizeAddress(address?: PostalAddress | null): PostalAddress | undefined {
  const fields = (['street', 'zip', 'city', 'country'] as const)
    .map((field) => [field, trimmed(address?.[field])])
    .filter(([, text]) => text);
  return fields.length > 0 ? Object.fromEntries(fields) : undefined;
}

export function buildReceiptIdentity(org: Organization, venue: Venue, settings: ReceiptSettings): ReceiptIdentity {
  const address = normalizeAddress(venue.address) ?? normalizeAddress(org.billingAddress) ?? {};
  return {
    displayName: trimmed(venue.name) ?? trimmed(org.name) ?? '',
    legalName: trimmed(org.legalName) ?? trimmed(org.name) ?? '',
    address,
    taxId: trimmed(settings.taxId) ?? trimmed(org.taxId),
    vatNumber: trimmed(settings.vatNumber) ?? trimmed(org.vatNumber),
    addressLines:
      unlessEmpty(printable(settings.addressLines)) ??
      printable([address.street, printable([address.zip, address.city]).join(' ')]),
  };
}

export function composeReceiptHeader(org: Organization, venue: Venue, settings: ReceiptSettings): ReceiptHeader {
  const { displayName, legalName, addressLines, taxId, vatNumber } = buildReceiptIdentity(org, venue, settings);
  const [firstLine, ...otherLines] = settings.headerLines ?? [];
  const logoText = trimmed(settings.logoText);
  const headerLines = printable([trimmed(firstLine) ?? displayName, ...otherLines]);
  const footerLines = printable(settings.footerLines);

  // The legal name must be on the receipt, but once is enough.
  const isLegalNamePrinted = [logoText, ...headerLines, ...addressLines, ...footerLines].some(
    (line) => line?.toLowerCase() === legalName.toLowerCase(),
  );
  const legalLine = isLegalNamePrinted ? undefined : trimmed(legalName);
  return { logoText, headerLines, legalLine, addressLines, taxId, vatNumber, footerLines };
}

/** The header as the desktop shell wants it. Without the venue's settings only the organisation's name is known. */
export function buildReceiptHeader(
  sessionOrg: Organization | undefined,
  venue: (Venue & { org?: Organization | null; receipt: ReceiptSettings }) | null,
): Pick<ReceiptPrintJob, 'venue' | 'addressLines' | 'taxId' | 'vatNumber' | 'logoText' | 'footer'> {
  const org = { ...venue?.org, name: venue?.org?.name ?? sessionOrg?.name ?? '' };
  const header = composeReceiptHeader(org, venue ?? {}, venue?.receipt ?? {});
  const [firstLine, ...otherLines] = header.headerLines;
  return {
    venue: firstLine,
    addressLines: unlessEmpty(printable([...otherLines, header.legalLine, ...header.addressLines])),
    taxId: header.taxId,
    vatNumber: header.vatNumber,
    logoText: header.logoText,
    footer: unlessEmpty(header.footerLines)?.join('\n'),
  };
}
