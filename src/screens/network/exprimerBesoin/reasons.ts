/** Why a business is recommended, as one sentence: "Tout près, ouvert et bien noté." */
export function buildNaturalSentence(reasons: readonly string[]): string {
  const parts = reasons.map((reason, index) =>
    index === 0 ? reason : reason.charAt(0).toLowerCase() + reason.slice(1),
  );
  const last = parts.pop();
  if (last === undefined) return '';
  return `${parts.length > 0 ? `${parts.join(', ')} et ` : ''}${last}.`;
}
