import type { Locator } from 'playwright-core';
import type { Phone } from './world';

// What a person does with the screen on top. Those below it stay on the page, hidden. Where a button of the screen and
// one of the dialog over it have the same name, the dialog's stands last.

export const button = ({ page }: Phone, name: string | RegExp): Locator =>
  page.getByRole('button', { name }).last();

export const press = (phone: Phone, name: string | RegExp): Promise<void> => button(phone, name).click();

/** By a hand that trembles. */
export const pressTwice = (phone: Phone, name: string | RegExp): Promise<void> =>
  button(phone, name).dblclick();

export const type = ({ page }: Phone, name: string | RegExp, text: string): Promise<void> =>
  page.getByRole('textbox', { name }).last().fill(text);

/** Waits until the screen says so. What somebody is typing is not yet said. */
export const read = ({ page }: Phone, text: string | RegExp, options?: { exact: boolean }): Promise<void> =>
  page.getByText(text, options).and(page.locator(':not(textarea)')).locator('visible=true').first().waitFor();
