/** A written amount, to show its number larger than its currency: "12 500 F" is "12 500" and "F", "$12,500" all number. */
export function amountParts(written: string): { number: string; unit: string } {
  const [, number = '', rest = ''] = written.match(/^(.*\d)(.*)$/) ?? [];
  const unit = rest.trim();
  return { number, unit: unit === 'FCFA' ? 'F' : unit };
}
