/** Reads the colours or sizes of an article: entries between commas, blanks around them dropped. */
export const parseCommaList = (text: string | null): string[] =>
  (text ?? '')
    .split(',')
    .map((entry) => entry.trim())
    .filter((entry) => entry !== '');

export const joinCommaList = (entries: readonly string[]): string => entries.join(', ');
