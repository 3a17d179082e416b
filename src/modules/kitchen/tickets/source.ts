import type { OrderSource, OrderType } from '../../../core/api/kitchen';

export type OrderBadge = 'dine-in' | 'delivery' | 'online' | 'takeaway' | 'other';

export interface SourceBadge {
  category: OrderBadge;
  labelKey: 'dineIn' | 'delivery' | 'online' | 'takeaway' | 'other';
  /** The order came from outside the terminal. */
  external: boolean;
}

export const SOURCE_GLYPHS: Record<OrderBadge, string> = {
  'dine-in': '🍽',
  delivery: '🛵',
  online: '🌐',
  takeaway: '🥡',
  other: '🛒',
};

const DELIVERY_SERVICES: string[] = ['LIEFERANDO', 'UBER_EATS', 'DOORDASH', 'WOLT'] satisfies OrderSource[];
const TAKEAWAY_TYPES: string[] = ['TAKEAWAY', 'TAKEOUT', 'TO_GO'] satisfies OrderType[];
const DINE_IN_TYPES = ['DINE_IN', '', 'UNDEFINED'];

export function classifyOrderSource(source?: string | null, type?: string | null): SourceBadge {
  const from = source?.toUpperCase() ?? '';
  const kind = type?.toUpperCase() ?? '';
  if (DELIVERY_SERVICES.includes(from)) return { category: 'delivery', labelKey: 'delivery', external: true };
  if (from === 'ONLINE' || kind === 'DELIVERY') return { category: 'online', labelKey: 'online', external: true };
  if (TAKEAWAY_TYPES.includes(kind)) return { category: 'takeaway', labelKey: 'takeaway', external: false };
  if (from === 'POS' && DINE_IN_TYPES.includes(kind))
    return { category: 'dine-in', labelKey: 'dineIn', external: false };
  return { category: 'other', labelKey: 'other', external: false };
}
