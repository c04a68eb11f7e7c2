// What the user centre does to the application as a whole.
import { expect, test } from './application';
import { agree, button, signIn, tab } from './steps';

test.use({ variables: { ENVIRONMENT: '1' } });

test('another environment asks for a sign-in, and a withdrawn consent for a new one', async ({
  page,
}) => {
  await agree(page);
  await tab(page, '我的').tap();
  await signIn(page, 'lihua', 'Hesui@2026');
  await tab(page, '我的').tap();
  await button(page, 'UAT').tap();
  await signIn(page, 'lihua', 'Hesui@2026');

  await tab(page, '我的').tap();
  await page.getByRole('button', { name: '撤销隐私授权' }).tap();
  await button(page, '确定').tap();
  await expect(page.getByText('禾穗通已退出')).toBeVisible();
  await page.reload();
  await button(page, '同意').tap();
  await tab(page, '我的').tap();
  await expect(page.getByText('欢迎登录')).toBeVisible();
});
