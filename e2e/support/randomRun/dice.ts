/**
 * Turns a text seed into a repeatable stream of fractions, from which whole numbers, yes-or-no
 * answers and picks are drawn. Each draw advances one shared state, so adding or reordering a draw
 * changes the ones after it.
 */
export type Dice = ReturnType<typeof createDice>;

/** The same seed gives the same throws. */
export function createDice(seed: string) {
  let state = [...seed].reduce((hash, char) => Math.imul(hash ^ char.charCodeAt(0), 16_777_619), 2_166_136_261);

  function fraction(): number {
    state = (state + 0x9e3779b9) | 0;
    let bits = Math.imul(state ^ (state >>> 16), 0x21f0aaad);
    bits = Math.imul(bits ^ (bits >>> 15), 0x735a2d97);
    return ((bits ^ (bits >>> 15)) >>> 0) / 2 ** 32;
  }

  /** Both ends included. */
  const between = (least: number, most: number) => least + Math.floor(fraction() * (most - least + 1));

  return {
    between,
    chance: (likelihood: number) => fraction() < likelihood,
    pick: <const T>(choices: readonly T[]) => choices[between(0, choices.length - 1)] as T,
  };
}
