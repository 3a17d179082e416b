/**
 * Draws small pictures as SVG text and packs them into data URIs, so that no image file has to be
 * served. `picture` lays the shapes on a full ground and encodes the result, since a bare # in a
 * colour would cut the URI short. The results are built once, when the module loads.
 */
const picture = (ground: string, shapes: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 120"><path d="M0 0h160v120H0z" fill="${ground}"/>${shapes}</svg>`,
  )}`;

const disc = (x: number, y: number, radius: number, fill: string) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`;

/**
 * Later shapes cover earlier ones, so each drawing runs from the largest disc to the toppings.
 */
export const PICTURES = {
  pizza: picture(
    '#5b3a29',
    disc(80, 60, 52, '#e3b269') +
      disc(80, 60, 44, '#cf4a32') +
      disc(62, 46, 11, '#fbf1d8') +
      disc(98, 48, 10, '#fbf1d8') +
      disc(80, 80, 12, '#fbf1d8') +
      disc(80, 56, 5, '#3f8a3a') +
      disc(56, 72, 5, '#3f8a3a') +
      disc(104, 74, 5, '#3f8a3a'),
  ),
  schnitzel: picture(
    '#33443c',
    `${disc(80, 60, 54, '#f6f2ea')}<path d="M44 58c0-20 22-30 44-26s30 16 26 32-20 26-42 24-28-14-28-30z" fill="#cf9038"/>` +
      disc(98, 76, 13, '#f2d640') +
      disc(98, 76, 9, '#fbf0a0') +
      disc(62, 46, 5, '#3f8a3a'),
  ),
};
