/** The letter that stands for a name without a picture. */
export const initialOf = (name?: string | null): string => [...(name ?? '').trim()][0]?.toUpperCase() ?? '?';

/** Those of its first two words, where there is room for them: "KA" for Koffi Adjovi. */
export const initialsOf = (name: string): string =>
  name
    .split(/\s+/)
    .flatMap((word) => [...word].slice(0, 1))
    .slice(0, 2)
    .join('')
    .toUpperCase() || '?';
