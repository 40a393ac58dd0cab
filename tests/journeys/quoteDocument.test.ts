/*
 * Checks quotes as documents: how many sheets they fill, what they say and where their code leads,
 * in two languages, and then how the total falls on the sheets. The first test goes through the
 * app's viewer, while the second lays the page out directly in the browser.
 */
import { quotePage } from '@/services/documents/quotePage';
import { QUOTE_ID, quotePaper } from '../support/quotePaper';
import { signUp } from './support/people';
import { printShared } from './support/print';
import { read } from './support/screen';
import { openPhone, openRoute, photograph } from './support/world';

test.each([
  { locale: 'fr-FR', language: 'fr', download: 'Télécharger le devis' },
  { locale: 'en-GB', language: 'en', download: 'Download the quote' },
] as const)(
  'quotes of any length are looked at and printed in $locale',
  async ({ locale, language, download }) => {
    const phone = await openPhone({ locale, deviceScaleFactor: 3 });
    await signUp(phone);
    await read(phone, 'Chez Awa');
    for (const [lines, isBare, pages] of [
      [1, true, 1],
      [12, false, 1],
      [60, false, 3],
    ] as const) {
      await openRoute(phone, 'QuotePdfViewer', { quotePdfData: quotePaper(lines, { language, isBare }) });
      // Earlier viewers may still be in the page, so the last frame is the one just opened.
      await phone.page.frameLocator('iframe').last().getByText('D-2026-0A1B-000012').first().waitFor();
      await photograph(phone, `quote-viewer-${locale}-${lines}`);
      const printed = await printShared(phone, `quote-${locale}-${lines}`, download);
      expect(printed).toMatchObject({ pages, text: expect.stringContaining('Établissement Koudjo & Fils') });
      expect(printed.code).toMatch(new RegExp(`/v/d/${QUOTE_ID}$`));
    }
  },
);

test('whoever signs a quote sees its total on the same sheet', async () => {
  const { page } = await openPhone();
  for (const lines of [14, 17, 20]) {
    await page.setContent(quotePage(quotePaper(lines), null));
    const printSecondSheet = async () =>
      (await page.pdf({ preferCSSPageSize: true, pageRanges: '2' })).length;
    const whole = await printSecondSheet();
    // Hidden this way, the sums keep their space and no line moves to another sheet. The second
    // sheet therefore shrinks only if the sums were drawn on it, by more than 500 bytes.
    await page.locator('.sums').evaluate((sums) => {
      sums.style.visibility = 'hidden';
    });
    expect(whole - (await printSecondSheet())).toBeGreaterThan(500);
  }
});
