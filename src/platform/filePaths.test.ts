import { isInsideFolder } from './filePaths';

test.each([
  ['file:///data/app/files/logo.jpg', true],
  ['file:///data/app/files/logos/my%20logo.jpg', true],
  ['file:///data/app/files-of-another/logo.jpg', false],
  ['file:///data/app/files/../databases/sorimo.db', false],
  ['file:///data/app/files/%2e%2e/databases/sorimo.db', false],
  ['file:///data/app/files/%', false],
  ['content://contacts', false],
])('%s lies inside: %j', (file, inside) => {
  expect(isInsideFolder(file, 'file:///data/app/files/')).toBe(inside);
});
