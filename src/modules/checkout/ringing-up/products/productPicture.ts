/** The address of a product's picture; null unless it is a web address or image data. */
export function pictureUrl(imageUrl: string | null | undefined): string | null {
  const url = imageUrl?.trim() ?? '';
  return /^(https?:\/\/|data:image\/)/i.test(url) ? url : null;
}

/** Quoted, so that no address can end the value and add styles of its own. */
export const cssUrl = (url: string): string => `url("${url.replace(/["\\]/g, '\\$&')}")`;
