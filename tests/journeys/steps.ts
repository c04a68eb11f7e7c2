// What a person does in more than one journey.
import type { Page } from 'playwright/test';
import { expect } from './application';

export const tab = (page: Page, name: string) => page.locator('nav').getByRole('button', { name });

/** A button with just this name. */
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

export async function agree(page: Page) {
  await page.goto('/');
  await button(page, '同意').tap();
  await expect(tab(page, '首页')).toBeVisible();
}

/** Types into a password field on the secure keyboard. */
export async function typePassword(page: Page, field: string, password: string) {
  await page.getByLabel(field, { exact: true }).tap();
  for (const character of password) {
    if (/[A-Z]/.test(character)) {
      await button(page, '大写').tap();
      await button(page, character).tap();
      await button(page, '大写').tap();
    } else if (/\w/.test(character)) {
      await button(page, character).tap();
    } else {
      await button(page, '#+=').tap();
      await button(page, character).tap();
      await button(page, 'ABC/123').tap();
    }
  }
  await button(page, '完成').tap();
}

/** Signs in on the open sign-in page. */
export async function signIn(page: Page, account: string, password: string) {
  await page.getByLabel('账户').fill(account);
  await typePassword(page, '请输入密码', password);
  const agreement = page.getByRole('checkbox', { name: '我已阅读并同意' });
  if (!(await agreement.isChecked())) await agreement.tap();
  await button(page, '登录').tap();
}
