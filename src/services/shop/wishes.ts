// An order is sent as a text whose parts are set apart by empty lines. The last part says what the buyer wishes: day,
// hour, where to call, a comment, answers. The seller's conversation draws a card in place of the text, and shows that
// part on it.

type Said = readonly [label: string, value: string | null | undefined];

/** "Commentaire : porte bleue", for whatever was filled in. An empty line within it would begin another part. */
export const wishLines = (said: readonly Said[]): string[] =>
  said.flatMap(([label, value]) => {
    const text = value?.trim().replace(/\s*\n\s*/g, '\n');
    return text ? [`${label} : ${text}`] : [];
  });

/** The last part of an order's text; nothing of a text that has no parts. */
export function readWishes(text: string): string {
  const [, ...parts] = text.split(/\n\s*\n/);
  return parts.at(-1)?.trim() ?? '';
}
