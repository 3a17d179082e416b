/** An answer that is no list is a failure. It has no message of its own, so the general one is shown. */
export function requireList<Entry>(answer: Entry[]): Entry[] {
  if (!Array.isArray(answer)) throw new TypeError();
  return answer.filter((entry) => entry !== null);
}
