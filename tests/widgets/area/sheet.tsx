// An area sheet over an empty screen, used and read as a person does.
import { expect } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { openMainPage } from '../../support/screens';

/** A phone whose user has loaded no areas yet. */
export async function startAnew(): Promise<void> {
  const user = Object.assign(UserInfo.signedOut(), { usercode: 'lihua' });
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(user);
  await CacheManager.openCache().clear();
  await CacheManager.openOffline().clear();
  await openMainPage();
}

export async function tap(...names: string[]): Promise<void> {
  for (const name of names) await page.getByRole('button', { name, exact: true }).click();
}

const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map(({ ariaCurrent, textContent }) =>
    ariaCurrent ? `[${textContent}]` : textContent,
  );

/**
 * Waits for what the sheet shows: at the left the chosen areas, at the right the first areas to choose
 * from. The present level and the chosen area are in brackets.
 */
export async function expectSheet(levels: string, areas: string): Promise<void> {
  await expect.poll(() => textsOf('ol button').join(' ')).toBe(levels);
  const count = areas.split(' ').length;
  await expect.poll(() => textsOf('ul button').slice(0, count).join(' ')).toBe(areas);
}
