import type { DebtPart, OrderReceipt } from '@/api/checkout';
import { saveSession } from '@/api/sessionStorage';
import { type Language, translate } from '@/i18n/translate';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { sendOrderReceiptAuto } from './sendOrderReceiptAuto';

const mockPages: string[] = [];
jest.mock('@/platform/print', () => ({
  printToPdf: async (page: string) => {
    mockPages.push(page);
    return { uri: 'file:///receipt.pdf' };
  },
}));
jest.mock('@/platform/files', () => ({ readOwnFile: async () => 'JVBERi0=' }));

const server = withScriptedServer();
beforeEach(() => saveSession('token', '+22990000000'));

const receipt: OrderReceipt = {
  ...{ orderId: 'order', businessName: 'Chez Awa', businessPhone: null, businessAddress: null },
  ...{ businessCity: null, logoUri: 'file:///private.png', receiptNumber: 'R-7', saleNumber: 'V-7' },
  ...{ saleId: 'sale', boutiqueSlug: 'awa', totalAmount: 2000, debtAmount: 0, paymentStatus: 'PAYEE' },
  ...{ buyerName: 'Kofi', buyerPhone: null },
  items: [{ articleId: 'rice', articleName: 'Riz', quantity: 2, unitPrice: 1000 }],
};

/** Returns what is printed, as text, and what is uploaded. */
async function send(reply: object, language: Language = 'fr') {
  mockPages.length = 0;
  server.requests.length = 0;
  server.answer = ({ method }) => ({ body: method === 'GET' ? reply : {} });
  await sendOrderReceiptAuto('order', (key, values) => translate(language, key, values), language, 'XOF');
  const uploads = server.requests.filter(({ method }) => method === 'POST');
  const paper = mockPages.map((page) => page.replace(/<style>.*?<\/style>/gs, '').replace(/\s/g, ' '));
  return { paper: paper.join(), upload: uploads[0]?.body as Record<string, unknown> | undefined };
}
const ofSale = (changes: Partial<OrderReceipt> = {}) => ({
  ...{ paid: true, receiptType: 'SALE' },
  receipt: { ...receipt, ...changes },
});

test('sent again after a lost reply, it is the same receipt', async () => {
  const keys: unknown[] = [];
  for (const receiptNumber of ['R-7', 'R-7', 'R-8']) {
    await send(ofSale({ receiptNumber }));
    keys.push(server.requests.at(-1)?.headers['idempotency-key']);
  }
  expect(keys[0]).toBeTruthy();
  expect(keys[1]).toBe(keys[0]);
  expect(keys[2]).not.toBe(keys[0]);
});

test.each([
  ['not paid', { ...ofSale(), paid: false }],
  ['without content', { ...ofSale(), receipt: null }],
])('an order that is %s gets no receipt', async (_, reply) => {
  expect(await send(reply)).toEqual({ paper: '', upload: undefined });
});

test('a purchase brings its receipt into the conversation, with an invitation to review', async () => {
  const { paper, upload } = await send(ofSale(), 'en');
  expect(paper).toContain('Payé en ligne');
  // The seller's logo is no file of this phone.
  expect(paper).not.toMatch(/private|JVBERi0/);
  expect(upload).toMatchObject({
    attachmentFileName: 'recu-R-7.pdf',
    reviewData: { saleId: 'sale', boutiqueSlug: 'awa', lines: [{ articleId: 'rice', articleName: 'Riz' }] },
  });
  expect((await send(ofSale({ debtAmount: 1500 }))).paper).toContain(
    'Dette client créée — 1 500 F restant dû',
  );
});

test.each([
  [3000, '2 000 F versés, reste 3 000 F'],
  [0, 'Acompte payé en ligne'],
])('the receipt of a deposit is none for the whole price, with %d still to pay', async (debtAmount, line) => {
  const { paper } = await send(ofSale({ paymentStatus: 'RESERVATION_PAYEE', totalAmount: 5000, debtAmount }));
  expect(paper).toContain(line);
  expect(paper).not.toMatch(/Payé en ligne|Dette/);
});

test('nobody reviews what is only reserved, or has no sale', async () => {
  const { upload } = await send(ofSale({ paymentStatus: 'RESERVATION_PAYEE' }));
  expect(upload).toMatchObject({ content: expect.stringMatching(/^Votre réservation chez Chez Awa/) });
  expect(upload).not.toHaveProperty('reviewData');
  expect((await send(ofSale({ saleId: null }))).upload).not.toHaveProperty('reviewData');
});

test('a repaid debt has its own receipt', async () => {
  const debt: DebtPart = { amountPaid: 500, originalAmount: 1500, totalRepaid: 1500, debtStatus: 'PAID' };
  const { paper, upload } = await send({
    ...ofSale(),
    receiptType: 'DEBT',
    receipt: { ...receipt, ...debt },
  });
  expect(paper).toContain('Dette entièrement remboursée');
  expect(upload).toMatchObject({ content: "Reçu d'encaissement R-7", attachmentFileName: 'R-7.pdf' });
});
