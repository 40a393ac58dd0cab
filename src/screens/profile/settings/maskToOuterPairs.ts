/** Hides the middle of a phone number, for a screen that others may look at: "61 •• •• 67". */
export function maskToOuterPairs(phone: string | null): string {
  const digits = (phone ?? '').replace(/\D/g, '');
  const local = digits.startsWith('229') && digits.length > 8 ? digits.slice(3) : digits;
  if (local.length < 4) return local;
  const pairs = local.match(/..?/g)!;
  return pairs.map((pair, index) => (index > 0 && index < pairs.length - 1 ? '••' : pair)).join(' ');
}
