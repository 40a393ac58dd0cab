import { readOwnFile } from '@/platform/files';
import { printToPdf } from '@/platform/print';
import { buildReceiptFileName, generateReceiptPdf, type ReceiptPdfInput } from './receiptPdf';

jest.mock('@/platform/print', () => ({ printToPdf: jest.fn(async () => ({ uri: 'file:///receipt.pdf' })) }));
jest.mock('@/platform/share', () => ({}));
jest.mock('@/platform/files', () => ({ readOwnFile: jest.fn(async () => 'bG9nbw==') }));

const receipt: ReceiptPdfInput = {
  businessName: 'chez Awa',
  receiptNumber: 'R-2026-0A1B-000001',
  dateLine: '22 déc. 2026',
  rows: [{ label: '2 x Riz', value: '2 000 F' }],
  totalLabel: 'Total',
  totalValue: '2 000 F',
  footerSignature: 'Reçu généré avec SORIMO.',
  footerLinkLabel: 'Ici :',
  downloadUrl: 'https://shop.test/download',
};

async function print(changes: Partial<ReceiptPdfInput>) {
  await generateReceiptPdf({ ...receipt, ...changes });
  const [html, paper] = jest.mocked(printToPdf).mock.lastCall!;
  return { html, paper };
}

test('what others wrote stays text, in the page and in its attributes', async () => {
  const attack = '"><script>alert(1)</script>&<img src="x" onerror="alert(2)">';
  const fields = [
    'businessName',
    'businessPhone',
    'businessAddress',
    'businessCity',
    'receiptNumber',
    'saleNumber',
    'dateLine',
    'totalLabel',
    'totalValue',
    'resultLine',
    'customMessage',
    'soldByLabel',
    'soldByName',
    'buyerName',
    'buyerPhone',
    'footerSignature',
    'footerLinkLabel',
    'downloadUrl',
    'receiptTypeLabel',
    'verifyUrl',
    'reviewUrl',
    'reviewQrCaption',
    'logoUri',
  ] as const;
  const texts: Partial<ReceiptPdfInput> = Object.fromEntries(fields.map((field) => [field, attack]));
  const { html } = await print({ ...texts, rows: [{ label: attack, value: attack }] });
  expect(html).not.toMatch(/<script|<img/);
  expect(html).toContain('&quot;&gt;&lt;script&gt;alert(1)&lt;/script&gt;&amp;');
});

test.each([
  { name: 'a picture in the address', logoUri: 'data:image/png;base64,iVBORw0KGgo=', drawn: true },
  { name: 'a drawing that can run scripts', logoUri: 'data:image/svg+xml;base64,PHN2Zz4=', drawn: false },
  { name: 'a picture on the network', logoUri: 'https://elsewhere.test/logo.png', drawn: false },
  { name: 'a file named by another business', logoUri: 'file:///data/app/files/logo.jpg', drawn: false },
  {
    name: "a file of the user's own business",
    logoUri: 'file:///data/app/files/logo.jpg',
    isOwnBusiness: true,
    drawn: true,
  },
])('$name: shown $drawn', async ({ logoUri, isOwnBusiness, drawn }) => {
  jest.mocked(readOwnFile).mockImplementation(async (uri) => (uri.startsWith('file:') ? 'bG9nbw==' : null));
  const { html } = await print({ logoUri, isOwnBusiness });
  expect(html.includes('<img class="logo" src="data:image/')).toBe(drawn);
  expect(html.includes('<span class="logo">C</span>')).toBe(!drawn);
});

test.each([
  { rows: 3, height: 710 },
  { rows: 3, customMessage: 'Merci !', reviewUrl: 'https://shop.test/avis', height: 830 },
  { rows: 40, height: 1600 },
])('a receipt of $rows rows is $height long', async ({ rows, height, ...texts }) => {
  const { paper } = await print({ ...texts, rows: Array(rows).fill(receipt.rows[0]) });
  expect(paper).toEqual({ width: 420, height });
});

test.each<{ changes: Partial<ReceiptPdfInput>; says: string }>([
  { changes: { receiptNumber: '', title: 'Reçu en ligne' }, says: 'Reçu en ligne' },
  { changes: { buyerName: 'Kofi', buyerPhone: '+229 01 12 34 56 42' }, says: 'Kofi · •• •• •• 42' },
  { changes: { buyerName: 'Kofi', buyerPhone: '4' }, says: 'Kofi · ••<' },
  { changes: { buyerName: '🦁 Simba' }, says: '<span class="avatar">🦁</span>' },
  { changes: { businessName: '' }, says: '<span class="logo">?</span>' },
  { changes: { receiptType: 'DEBT' }, says: 'Reçu de dette' },
  { changes: { receiptType: 'DEBT' }, says: 'DÉTAIL' },
])('$changes says $says', async ({ changes, says }) => {
  expect((await print(changes)).html).toContain(says);
});

test.each([
  ['R-2026-0A1B-000012', 'Recu-SORIMO-R-2026-0A1B-000012.pdf'],
  ['../R 1', 'Recu-SORIMO-R1.pdf'],
  ['', 'Recu-SORIMO-SORIMO.pdf'],
])('the file of receipt "%s" is %s', (number, name) => {
  expect(buildReceiptFileName(number)).toBe(name);
});
