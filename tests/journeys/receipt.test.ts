/*
 * Prints receipts through the app in two languages and checks their sheets, their text and the
 * code that leads to the sale. One made-up sale serves for every length, and a variant of it
 * carries long names and a debt. A last test lays out a single row in the browser to see whether
 * its label wraps.
 */
import type { ReceiptParams } from '@/navigation/params/sales';
import { receiptPage } from '@/services/documents/receiptPage';
import { signUp } from './support/people';
import { printShared } from './support/print';
import { read } from './support/screen';
import { openPhone, openRoute, openService, type Phone } from './support/world';

/**
 * Names repeat every three lines and quantities every four: index 5 gives palm oil, 2 pieces and 2
 * 500. The sale's id and total stay the same for any number of lines, so one expected code serves
 * for all of them.
 */
const saleOf = (lines: number): ReceiptParams => ({
  businessId: 'shop',
  userId: 'seller',
  saleId: '3f2a9c1e-5b7d-4e21-9c77-0a1b2c3d4e5f',
  businessName: 'Chez Awa',
  saleNumber: 'V-2026-0A1B-000011',
  receiptNumber: 'R-2026-0A1B-000012',
  saleDate: '2026-12-22T17:44:00.000Z',
  lines: Array.from({ length: lines }, (_, index) => ({
    article_id: `${index}`,
    article_name: ['Riz parfumé', 'Savon', 'Huile de palme rouge, bidon de 5 litres'][index % 3]!,
    article_type: 'PRODUCT',
    quantity: 1 + (index % 4),
    unit_price: 1250,
    line_total: 1250 * (1 + (index % 4)),
  })),
  totalAmount: 1_234_500,
  payments: [{ amount: 1_234_500, method: 'CASH' }],
  debtAmount: 0,
  changeDueAmount: 0,
  customerName: 'Kofi Mensah',
  customerPhone: '+2290112345642',
  isFirstSale: false,
  soldByName: 'Awa',
});

/** Shares a receipt from its screen and prints what opens. */
async function print(phone: Phone, name: string, sale: ReceiptParams, button: string) {
  await openRoute(phone, 'Receipt', sale);
  return printShared(phone, name, button);
}

test.each([
  { locale: 'fr-FR', share: 'Partager le reçu', paid: 'Paiement complet' },
  { locale: 'en-GB', share: 'Share receipt', paid: 'Paid in full' },
])('receipts of any length are printed in $locale, and a camera can check them', async (reader) => {
  const phone = await openPhone({ locale: reader.locale, deviceScaleFactor: 3 });
  await signUp(phone);
  await read(phone, 'Chez Awa');
  const { address } = await openService();
  const code = `${address}/v/r/${saleOf(1).saleId}`;
  // Pairs of lines and expected sheets: twelve lines still fit on one, sixty take two.
  for (const [lines, pages] of [
    [1, 1],
    [12, 1],
    [60, 2],
  ] as const) {
    const printed = await print(phone, `${reader.locale}-${lines}`, saleOf(lines), reader.share);
    expect(printed).toMatchObject({ pages, code, text: expect.stringContaining(reader.paid) });
  }
  // The spread comes first so that the long names and the debt replace the usual values. Even so
  // the receipt must stay on one sheet, and the ampersand must be printed as it is.
  const long = {
    ...saleOf(2),
    businessName: 'Établissement Koudjo & Fils — Quincaillerie générale et matériaux de construction',
    customerName: 'Marie-Antoinette Houngbédji de la Fontaine Adjovi',
    debtAmount: 250_000,
  };
  const printed = await print(phone, `${reader.locale}-long`, long, reader.share);
  expect(printed).toMatchObject({ pages: 1, code, text: expect.stringContaining('Koudjo & Fils') });
});

test('a label stays whole beside a long value', async () => {
  const { page } = await openPhone();
  const texts = { businessName: 'Chez Awa', dateLine: '', totalLabel: '', totalValue: '', downloadUrl: '' };
  const footer = { footerSignature: '', footerLinkLabel: '' };
  // Repeated until it is far too long for one line, so that the value presses on the label beside
  // it.
  const value = 'Riz parfumé, Savon de Marseille, Huile de palme — Vente V-2026-0A1B-000011 — '.repeat(3);
  const rows = [{ label: "Vente d'origine", value }];
  await page.setContent(receiptPage({ ...texts, ...footer, rows }, null));
  const lines = await page.getByText("Vente d'origine").evaluate((label) => {
    const text = document.createRange();
    text.selectNodeContents(label);
    // A range of text gives one rectangle for each line it runs over, so a label broken in two
    // would give 2.
    return text.getClientRects().length;
  });
  expect(lines).toBe(1);
});
