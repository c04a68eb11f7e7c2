// The road of every user: consent, sign-in, workbench, with and without a network.
import { expect, test } from './application';
import { agree, button, signIn, tab } from './steps';

test('staff agree, sign in, work without a network and sign out', async ({ page, context }) => {
  await agree(page);
  await tab(page, '我的').tap();
  await signIn(page, 'lihua', 'Hesui@2026');
  await expect(page.getByText('登录成功')).toBeVisible();

  await tab(page, '工作台').tap();
  for (const name of ['投保管理', '核保管理', '测亩仪'])
    await expect(button(page, name)).toBeVisible();
  // The same button is expected to be hidden from the assistant in the next test, so the two
  // checks together show that the role decides.
  await expect(page.getByRole('button', { name: '立案' })).toBeVisible();

  // Once the worker has kept the application, it starts with neither page nor gateway in reach.
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
  // Must follow the wait for the worker: until one is active, nothing could answer the reload
  // below without a network.
  await context.setOffline(true);
  await page.reload();
  await tab(page, '工作台').tap();
  await expect(button(page, '投保管理')).toBeVisible();
  await context.setOffline(false);

  await tab(page, '我的').tap();
  // The signed-in name, shown masked, is still there after the offline reload, so the session was
  // read back from the phone.
  await expect(page.getByText('*华')).toBeVisible();
  await page.getByRole('button', { name: '退出登录' }).tap();
  await page.getByRole('button', { name: '确认' }).tap();
  await expect(page.getByText('欢迎登录')).toBeVisible();
  // A reload after signing out shows that the session is gone from storage too, and not just from
  // the memory of the page. The workbench then keeps the measuring tool and drops the staff's
  // button.
  await page.reload();
  await tab(page, '工作台').tap();
  await expect(button(page, '测亩仪')).toBeVisible();
  await expect(button(page, '投保管理')).toBeHidden();
});

test('an assistant sees what the roles allow', async ({ page }) => {
  await agree(page);
  await tab(page, '我的').tap();
  await page.getByRole('tab', { name: '协保员' }).tap();
  await signIn(page, 'N3208002', 'Hesui@2026');
  await expect(page.getByText('登录成功!')).toBeVisible();
  await tab(page, '工作台').tap();
  await expect(page.getByRole('button', { name: '查勘' })).toBeVisible();
  await expect(page.getByRole('button', { name: '立案' })).toBeHidden();
});

test('back leaves the application, and then the page that says so', async ({ page }) => {
  await agree(page);
  // The timer lets evaluate return before the history moves; a direct call could destroy the
  // page's context while the runner still waits for its answer.
  const back = () => page.evaluate(() => setTimeout(() => history.back()));
  // The second press must follow soon, which a busy machine may miss.
  await expect(async () => {
    // When the pair below fails, toPass runs the block from here again, so a late second press
    // counts as the first press of a new pair.
    await back();
    await expect(page.getByText('再按一次退出')).toBeVisible();
    await back();
    await expect(page.getByText('禾穗通已退出')).toBeVisible({ timeout: 5000 });
  }).toPass();
  // One more step reaches the blank page on which the browser page began, so the farewell page
  // adds no entry that would hold the user.
  await back();
  await expect(page).toHaveURL('about:blank');
});

test('without consent nothing starts; the documents can be read first', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: '《隐私政策》' }).tap();
  await expect(page.frameLocator('iframe').getByText('我们收集哪些信息')).toBeVisible();
  // The document takes an entry in the history, so going back closes it and returns to the
  // question of consent, which is still unanswered.
  await page.goBack();
  await page.getByRole('button', { name: '不同意' }).tap();
  await page.getByRole('button', { name: '狠心离去' }).tap();
  await expect(page.getByText('禾穗通已退出')).toBeVisible();
  // Refusing isn't remembered as an answer: the next start asks again.
  await page.reload();
  await expect(page.getByRole('button', { name: '不同意' })).toBeVisible();
});

test('what is missing at the sign-in is said, and another role starts afresh', async ({ page }) => {
  await agree(page);
  await tab(page, '我的').tap();
  // A locator is looked up anew at each use, so this one also serves after the switch to the other
  // role further down.
  const login = button(page, '登录');
  // The messages come in a fixed order, one for each tap: first the missing agreement, then the
  // missing account. Each tap mends just what the previous message named.
  await login.tap();
  await expect(page.getByText('请先阅读用户服务协议与隐私权相关政策')).toBeVisible();
  await page.getByRole('checkbox', { name: '我已阅读并同意' }).tap();
  await login.tap();
  await expect(page.getByText('请输入账户')).toBeVisible();
  await signIn(page, 'lihua', 'wrong1');
  // Earlier messages may still be in the document. Taking the last alert keeps the locator from
  // matching several elements, which would fail the check.
  await expect(page.getByRole('alert').last()).toContainText('密码');
  await page.getByRole('tab', { name: '协保员' }).tap();
  await page.getByLabel('账户').fill('N3208002');
  // The account alone was filled in after the switch, so being asked for a password shows that the
  // wrong one typed under the other role wasn't carried over.
  await login.tap();
  await expect(page.getByText('请输入密码')).toBeVisible();
});

test('a second window says that the application is open already', async ({ page, context }) => {
  await agree(page);
  // A page of the same context shares storage and locks with the first, as a second window of one
  // browser does.
  const second = await context.newPage();
  await second.goto('/');
  await expect(second.getByText('禾穗通已在另一个窗口中打开')).toBeVisible();
  // The first window has to be gone before the retry, which then opens the application in the
  // second one without a reload.
  await page.close();
  await second.getByRole('button', { name: '重试' }).tap();
  await expect(tab(second, '首页')).toBeVisible();
});

test.describe('before the application is kept on the phone', () => {
  // With no worker, the scripts are fetched over the network, where the route below can abort
  // them; a worker could answer from its own copy.
  test.use({ serviceWorkers: 'block' });

  test('a page that a weak network has lost comes with a new start', async ({ page }) => {
    await agree(page);
    // Until the page gives up: the browser asks ahead of the application, and then again.
    const code = '**/assets/*.js';
    // Set after the consent, so the application has started already and just the scripts asked for
    // from here on are lost.
    await page.route(code, (route) => route.abort());
    // Not a tap: what the start still fetches may be lost first, and the question is there already.
    await tab(page, '工作台').dispatchEvent('click');
    await expect(page.getByText('页面未能加载')).toBeVisible();
    // The network must be back before the button is pressed, since the new start fetches the same
    // scripts again.
    await page.unroute(code);
    await button(page, '确定').tap();
    await tab(page, '工作台').tap();
    await expect(button(page, '测亩仪')).toBeVisible();
  });
});
