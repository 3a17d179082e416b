/** The address at which the guests of a table pay with their own phone. */
export const payLink = (payBase: string | undefined, tableQrToken: string | null | undefined): string | undefined =>
  payBase && tableQrToken ? `${payBase.replace(/\/$/, '')}/t/${tableQrToken}` : undefined;
