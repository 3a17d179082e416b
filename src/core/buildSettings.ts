/** What differs between installations of the suite; the values and their defaults stand in `.env`. */
export const buildSettings: Record<
  'defaultApiUrl' | 'defaultPayUrl' | 'downloadHost' | 'analyticsKey' | 'analyticsHost',
  string
> = {
  defaultApiUrl: import.meta.env.VITE_DEFAULT_API_URL,
  defaultPayUrl: import.meta.env.VITE_DEFAULT_PAY_URL,
  downloadHost: import.meta.env.VITE_DOWNLOAD_HOST,
  analyticsKey: import.meta.env.VITE_ANALYTICS_KEY,
  analyticsHost: import.meta.env.VITE_ANALYTICS_HOST,
};
