import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import jsQR from 'jsqr';
import type { Phone } from './world';

const { PNG } = require('pngjs'); // It has no types.

/** What was printed stays here, to be looked at after the run. */
const folder = join(__dirname, '../../../.local/receipts');

/** Presses the button that shares a receipt or a quote, prints what opens, and reads its code as a camera does. */
export async function printShared({ page }: Phone, name: string, button: string) {
  const opened = page.context().waitForEvent('page');
  await page.getByRole('button', { name: button }).click();
  const document = await opened;
  await document.locator('footer').waitFor();
  mkdirSync(folder, { recursive: true });
  const pdf = await document.pdf({
    path: join(folder, `${name}.pdf`),
    preferCSSPageSize: true,
    printBackground: true,
  });
  const { data, width, height } = PNG.sync.read(await document.locator('.verify .code').screenshot());
  const printed = {
    pages: pdf.toString('latin1').match(/\/Type\s*\/Page\b/g)?.length,
    code: jsQR(new Uint8ClampedArray(data), width, height)?.data,
    text: await document.locator('body').innerText(),
  };
  await document.close();
  return printed;
}
