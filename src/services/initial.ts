/** The letter that stands for a name without a picture. */
export const initialOf = (name?: string | null): string => [...(name ?? '').trim()][0]?.toUpperCase() ?? '?';
