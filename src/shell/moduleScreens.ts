// The modules arrive as one piece, right after the first screen. Only `lateScreen` imports this file.

export { CheckoutScreen } from '../modules/checkout/CheckoutScreen';
export { KitchenDisplayScreen } from '../modules/kitchen/KitchenDisplayScreen';
export { TablesScreen } from '../modules/tables/TablesScreen';
export { TimeClockEntryScreen, TimeClockScreen } from '../modules/timeclock/TimeClockScreen';
