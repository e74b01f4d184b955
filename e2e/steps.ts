import type { Locator, Page } from 'playwright-core';
import { demoLogin } from '../simulator/houses/demo';

const inEnglish = (english: string) => english;

/** Opens the app on a new phone, up to the login screen. */
export async function openLogin(page: Page, say = inEnglish) {
  await page.goto('/');
  for (const name of ['Skip', 'Notifications', 'Start'])
    await page.getByRole('button', { name: say(name) }).tap();
}

/** Opens the app on a new phone and signs in; ends when the house is there. */
export async function signIn(page: Page, say = inEnglish) {
  await openLogin(page, say);
  await page.getByPlaceholder(say('Phone number')).fill(demoLogin.phone);
  await page.getByPlaceholder(say('Password')).fill(demoLogin.password);
  await page.getByRole('button', { name: say('Sign in') }).tap();
}

/** The tile of a device that can be switched. */
export const lamp = (page: Page, name: string, checked?: boolean): Locator =>
  page.getByRole('switch', { name, checked, exact: true });
