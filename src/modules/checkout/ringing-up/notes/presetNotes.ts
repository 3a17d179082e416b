/** German in every language of the interface: the kitchen reads them. */
export const presetNotes = [
  'ohne Zwiebeln',
  'ohne Salz',
  'extra scharf',
  'wenig scharf',
  'gut durch',
  'medium',
  'rare',
  'extra Soße',
  'separat servieren',
  'für Kind',
];

export const appendNote = (text: string, preset: string): string => (text ? `${text}, ${preset}` : preset);
