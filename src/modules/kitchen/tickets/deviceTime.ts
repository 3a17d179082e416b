/** In the device's time zone, like the clock on the kitchen wall. */
export const formatDeviceTime = (time: Date | number, locale: string): string =>
  new Date(time).toLocaleTimeString(locale, { hour: '2-digit', minute: '2-digit' });
