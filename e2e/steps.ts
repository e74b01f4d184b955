import type { Locator, Page } from 'playwright-core';
import { demoLogin } from '../simulator/houses/demo';

/** Opens the app on a new phone and signs in; ends when the house is there. */
export async function signIn(page: Page) {
  await page.goto('/');
  await page.getByRole('button', { name: 'Skip' }).tap();
  await page.getByRole('button', { name: 'Start' }).tap();
  await page.getByPlaceholder('Phone number').fill(demoLogin.phone);
  await page.getByPlaceholder('Password').fill(demoLogin.password);
  await page.getByRole('button', { name: 'Sign in' }).tap();
}

/** The tile of a device that can be switched. */
export const lamp = (page: Page, name: string, checked?: boolean): Locator =>
  page.getByRole('switch', { name, checked, exact: true });
