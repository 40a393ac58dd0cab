import type { Phone } from './world';

/**
 * Has the goods delivered tomorrow, once the buyer's balance stands there: whoever chooses the day before that is
 * offered to pay on delivery.
 */
export async function chooseTomorrow({ page }: Phone): Promise<void> {
  await page
    .getByText(/^Solde \d/)
    .locator('visible=true')
    .last()
    .waitFor();
  await page.getByRole('button', { name: 'Demain' }).last().click();
}
