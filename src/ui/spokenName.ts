/** Who steers by voice says what a button shows: so its name holds that text too, unless it is a mere sign. */
export const spokenName = (name: string, shown = ''): string =>
  !/\p{L}/u.test(shown) || name.toLowerCase().includes(shown.toLowerCase()) ? name : `${name} (${shown})`;
