// Every road to a new password, from the sign-in page and back to it.
import type { Page } from 'playwright/test';
import { digits } from '../../gateway/captcha';
import { expect, test } from './application';
import { agree, button, signIn, tab } from './steps';

const newPassword = 'Feng#8246';

/**
 * Leaves the form open under the given role but fills in nothing, so each test can choose its own
 * account and password.
 */
async function openSignIn(page: Page, role: '业务员' | '协保员') {
  await agree(page);
  await tab(page, '我的').tap();
  await page.getByRole('tab', { name: role }).tap();
}

/**
 * Waits for the heading first, because in some tests the application comes here by itself after a
 * sign-in. The new password goes into both fields, as they must agree.
 */
async function changePassword(page: Page, oldPassword: string) {
  await expect(page.getByRole('heading', { name: '修改密码' })).toBeVisible();
  await page.getByLabel('请输入旧密码').fill(oldPassword);
  await page.getByLabel('请输入新的密码').fill(newPassword);
  await page.getByLabel('请再次输入新的密码').fill(newPassword);
  await button(page, '确定').tap();
}

// One test for each row. The title begins with the account, since two rows share a reason and
// titles must differ. The weak password has just small letters and digits, where the others add a
// capital and a sign.
for (const { reason, role, account, password } of [
  { reason: 'a weak password', role: '业务员', account: 'wangfang', password: 'hesui2026' },
  { reason: 'the first sign-in', role: '业务员', account: 'chenjie', password: 'Hesui@2026' },
  { reason: 'the first sign-in', role: '协保员', account: 'N3208003', password: 'Hesui@2026' },
] as const) {
  test(`${account} is sent away for ${reason} and comes back`, async ({ page }) => {
    await openSignIn(page, role);
    await signIn(page, account, password);
    await changePassword(page, password);
    // Being in the viewport is stricter than being visible, which an element scrolled or moved off
    // the screen can be too.
    await expect(page.getByText('欢迎登录')).toBeInViewport();
    await signIn(page, account, newPassword);
    await expect(page.getByText('登录成功')).toBeVisible();
  });
}

test('a signed-in user changes the password and signs in again', async ({ page }) => {
  await openSignIn(page, '业务员');
  await signIn(page, 'lihua', 'Hesui@2026');
  await tab(page, '我的').tap();
  await page.getByRole('button', { name: '登录密码修改' }).tap();
  await changePassword(page, 'Hesui@2026');
  // The form must be gone before the next tap, or that tap could fall on a page that is about to
  // close.
  await expect(page.getByRole('heading', { name: '修改密码' })).toHaveCount(0);
  // Another call that was refused first has opened the sign-in page itself.
  await tab(page, '我的').or(page.getByLabel('账户')).tap();
  await signIn(page, 'lihua', newPassword);
  await expect(page.getByText('登录成功')).toBeVisible();
});

/** Reads the four digits off the picture, as a person does: the spots between them fill no point. */
async function readCaptcha(page: Page): Promise<string> {
  // The picture is a data address; what follows the comma is its base64 content.
  const address = await page.getByAltText('图形验证码').getAttribute('src');
  const bitmap = Buffer.from(address!.split(',')[1]!, 'base64');
  const size = 14;
  const upTo = (limit: number) => Array.from({ length: limit }, (_, index) => index);
  // Pixels start after 62 bytes, in rows of 32 bytes stored from the bottom up, eight pixels to a
  // byte with the leftmost in the highest bit. For x 10 and y 8 that is byte 62 + 99 * 32 + 1 =
  // 3231 and mask 128 >> 2 = 32.
  const isInk = (x: number, y: number) =>
    bitmap[62 + (107 - y) * 32 + (x >> 3)]! & (128 >> (x & 7));
  // A point counts when all 196 pixels of its square are ink, so a stray spot that covers part of
  // it isn't taken for one.
  const isPoint = (left: number, top: number) =>
    upTo(size * size).every((i) => isInk(left + (i % size), top + Math.floor(i / size)));

  // Samples three columns by five rows of points, left to right and top to bottom: i = 7 is column
  // 1, row 2, at left + 14 and top + 28. The resulting string of 15 ones and zeros is looked up in
  // the gateway's own table, which gives -1 for no digit.
  const digitAt = (left: number, top: number) => {
    const points = upTo(15).map((i) =>
      isPoint(left + (i % 3) * size, top + Math.floor(i / 3) * size) ? 1 : 0,
    );
    return digits.indexOf(points.join(''));
  };
  // The digits stand 56 pixels apart, each moved a little. At each place 132 offsets are tried, 0
  // to 5 across and 8 to 29 down: i = 13 tries place + 1 and 10. The first match wins. A place
  // without a match adds nothing, so the code comes out shorter than four.
  return [6, 62, 118, 174]
    .map((place) =>
      upTo(6 * 22)
        .map((i) => digitAt(place + (i % 6), 8 + Math.floor(i / 6)))
        .find((digit) => digit >= 0),
    )
    .join('');
}

test('an assistant who has forgotten the password gets in by a text message', async ({ page }) => {
  const account = 'N3208002';
  await openSignIn(page, '协保员');
  await signIn(page, account, 'forgotten1');
  await button(page, '忘记密码？').tap();
  await page.getByLabel('账号').fill(account);
  await page.getByLabel('手机号').fill('15261750892');
  await button(page, '获取验证码').tap();
  await page
    .getByRole('dialog')
    .getByRole('textbox')
    .fill(await readCaptcha(page));
  await button(page, '确定').tap();
  // The dialog closes once the digits are accepted, so this also proves that they were read
  // correctly.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Asked for by role, because the button that requests the code has the same word in its name.
  const code = page.getByRole('textbox', { name: '验证码' });
  await expect(code).toBeFocused();
  await expect(page.getByRole('button', { name: '秒后重试' })).toBeDisabled();
  await code.fill('246810');
  await button(page, '下一步').tap();

  await expect(page.getByRole('heading', { name: '重置密码' })).toBeInViewport();
  await page.getByLabel('请输入新密码').fill(newPassword);
  await page.getByLabel('请再次输入新的密码').fill(newPassword);
  await button(page, '确定').tap();
  // The reset leads back to the sign-in page, where the new password must work for the same
  // account.
  await signIn(page, account, newPassword);
  await expect(page.getByText('登录成功')).toBeVisible();
});
