/** An answer that is no list is a failure. */
export function requireList<Entry>(answer: Entry[]): Entry[] {
  if (!Array.isArray(answer)) throw new TypeError('The server sent no list');
  return answer.filter((entry) => entry !== null);
}
