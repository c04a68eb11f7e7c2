import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { navigator } from '@/controller/router/navigator';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { useModel } from '@/provider/provider_config';
import { RegistModel } from '@/provider/regist_model';
import { showDialog } from '@/widgets/base/dialog';
import { ScreenStack } from '@/widgets/base/screen_stack';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { WatermartPlugin } from '@/widgets/base/watermart_plugin';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { doubleTap } from '../../support/fingers';
import { recordToasts } from '../../support/toasts';

function open(name: string, view = () => <h1>{name}</h1>, map = {}) {
  const screen = Object.assign(new ScreenRoute(name, view), { map });
  navigator.push(screen, () => navigator.pop());
  return screen;
}

function Broken(): never {
  throw new Error('broken');
}

const watermarks = () => document.body.textContent?.match(/李华-u1/g)?.length ?? 0;

beforeEach(async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(
    Object.assign(UserInfo.signedOut(), { usercode: 'u1', username: '李华' }),
  );
  navigator.screens = [];
});

test('a watermark lies over the screen that asks for it and those above, until one refuses it', async () => {
  await render(<ScreenStack />);
  const seen = (count: number) => vi.waitFor(() => expect(watermarks()).toBe(count));
  open('首页');
  const list = open('列表');
  await seen(0);
  WatermartPlugin.addCustomWatermark(list);
  await seen(18);
  open('详情');
  await seen(18);
  WatermartPlugin.removeWatermark(open('地图'));
  await seen(0);
  open('相机');
  await seen(0);
  navigator.pop();
  navigator.pop();
  await seen(18);
  navigator.pop();
  navigator.pop();
  await seen(0);
});

test('what needs attention below the edge does not push the title off the screen', async () => {
  const view = () => (
    <>
      <h1>表单</h1>
      <p style={{ position: 'absolute', top: 2000 }}>请输入</p>
    </>
  );
  open('表单', view);
  await render(<ScreenStack />);
  page.getByText('请输入').element().scrollIntoView();
  await expect.element(page.getByRole('heading', { name: '表单' })).toBeInViewport({ ratio: 1 });
});

test('a dialog belongs to its screen and closes before it acts', async () => {
  open('列表');
  await render(<ScreenStack />);
  const confirm = vi.fn(() => expect(navigator.top?.topOverlay).toBeUndefined());
  const closed = ShowDialogPage.showCommonDialog('确定删除？', confirm);
  open('说明');
  await expect.element(page.getByRole('heading', { name: '说明' })).toBeVisible();
  navigator.pop();
  await page.getByRole('button', { name: '确定' }).click();
  await closed;
  expect(confirm).toHaveBeenCalledOnce();
});

test('the focus goes to the title of a new screen, and back to the button that opened it', async () => {
  const view = () => (
    <button type="button" onClick={() => open('详情')}>
      打开
    </button>
  );
  open('列表', view);
  await render(<ScreenStack />);
  const opener = page.getByRole('button', { name: '打开' });
  await opener.click();
  const title = page.getByRole('heading', { name: '详情' });
  await expect.element(title).toHaveFocus();
  navigator.pop();
  await expect.element(opener).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.element(title.last()).toHaveFocus();
  await expect.element(title.last()).toHaveStyle({ outlineStyle: 'none' });
});

test('a double tap goes one screen on, and one back', async () => {
  const view = () => (
    <div className="page">
      <WYXAppBarWidget title="农户" />
      <div style={{ flex: 1 }} />
      <BottomBar>
        <PrimaryButton text="新增" onPressed={() => open('下级', view)} />
      </BottomBar>
    </div>
  );
  const settled = () => new Promise((resolve) => setTimeout(resolve, 900));
  const names = () => navigator.open.map(({ name }) => name);
  // On a busy machine the second tap would come too late.
  const hold = ({ target, animationName }: AnimationEvent) => {
    if (animationName !== 'steady') return;
    const [wait] = (target as Element).getAnimations();
    wait.pause();
    setTimeout(() => wait.play(), 400);
  };
  addEventListener('animationstart', hold);
  onTestFinished(() => removeEventListener('animationstart', hold));
  open('首页');
  open('列表', view);
  await render(<ScreenStack />);
  await settled();
  await doubleTap(innerWidth / 2, innerHeight - 30);
  await settled();
  expect(names()).toEqual(['首页', '列表', '下级']);
  await doubleTap(22, 22);
  await settled();
  expect(names()).toEqual(['首页', '列表']);
});

test('a double tap that closes a screen does not reach the list beneath', async () => {
  const upload = vi.fn();
  const filled = (text: string, onClick: () => void) => () => (
    <button type="button" style={{ width: '100%', height: '100%' }} onClick={onClick}>
      {text}
    </button>
  );
  open('列表', filled('上传', upload));
  open(
    '详情',
    filled('返回', () => navigator.pop()),
  );
  await render(<ScreenStack />);
  await expect.element(page.getByRole('button', { name: '返回' })).toBeInViewport({ ratio: 1 });
  await doubleTap(innerWidth / 2, innerHeight / 2);
  expect(navigator.open).toHaveLength(1);
  expect(upload).not.toHaveBeenCalled();
  await page.getByRole('button', { name: '上传' }).click();
  expect(upload).toHaveBeenCalledOnce();
});

test('pages share a model when they are opened for an update', async () => {
  const models: RegistModel[] = [];
  const view = () => {
    models.push(useModel(RegistModel));
    return <p>报案</p>;
  };
  open('报案', view, { ProviderModel: 'regist_model' });
  await render(<ScreenStack />);
  open('报案', view, { ProviderModel: 'regist_model', NotifierType: 'Update' });
  await vi.waitFor(() => expect(models).toHaveLength(2));
  open('报案', view, { ProviderModel: 'regist_model' });
  await vi.waitFor(() => expect(models).toHaveLength(3));
  expect(models[1]).toBe(models[0]);
  expect(models[2]).not.toBe(models[0]);
});

test('a page or dialog that cannot be drawn leaves the others alone', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const toasts = recordToasts();
  open('列表');
  await render(<ScreenStack />);
  expect(await showDialog(() => <Broken />)).toBeUndefined();
  expect(toasts).toEqual(['页面出现异常']);
  await expect.element(page.getByRole('heading', { name: '列表' })).toBeVisible();

  open('坏页', Broken);
  await expect.element(page.getByText('页面出现异常')).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  await expect.element(page.getByRole('heading', { name: '列表' })).toBeVisible();
});
