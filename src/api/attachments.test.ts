import { safeFileName } from './attachments';

test.each([
  ['Reçu n/12.pdf', 'Re_u_n_12.pdf'],
  ['..', 'document.pdf'],
  ['', 'document.pdf'],
  ['../../sorimo.db', '.._.._sorimo.db'],
])('a file sent as "%s" is kept as %s', (name, kept) => {
  expect(safeFileName(name)).toBe(kept);
});
