import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { DropDownMenu } from '@/widgets/controls/drop_down_menu';
import { DropdownMenuController } from '@/widgets/controls/dropdown_menu_controller';
import { doubleTap } from '../../support/fingers';

async function openList() {
  const controller = new DropdownMenuController();
  const onTap = vi.fn();
  const { container } = await render(
    <div style={{ position: 'relative', height: 400 }}>
      <button type="button" style={{ width: '100%', height: '100%' }} onClick={onTap}>
        列表
      </button>
      <DropDownMenu controller={controller}>
        <p style={{ height: 100 }}>投保人名称</p>
      </DropDownMenu>
    </div>,
  );
  const list = page.getByRole('button', { name: '列表' });
  const moving = () => container.getAnimations({ subtree: true });
  const settle = () => Promise.all(moving().map(({ finished }) => finished));
  return { controller, onTap, list, moving, settle };
}

test('the list takes taps except while the panel lies over it', async () => {
  const { controller, onTap, list, settle } = await openList();
  await list.click();
  expect(onTap).toHaveBeenCalledTimes(1);

  controller.show();
  await expect.element(page.getByText('投保人名称')).toBeVisible();
  await settle();
  await page.getByRole('button', { name: '关闭' }).click({ position: { x: 100, y: 300 } });
  expect(controller.isShow).toBe(false);
  await settle();
  await list.click();
  expect(onTap).toHaveBeenCalledTimes(2);
});

test('a double tap beside the panel closes it and does nothing else', async () => {
  const { controller, onTap, list, settle } = await openList();
  controller.show();
  await expect.element(page.getByText('投保人名称')).toBeVisible();
  await settle();
  const { left, bottom } = list.element().getBoundingClientRect();
  await doubleTap(left + 100, bottom - 50);
  expect(controller.isShow).toBe(false);
  expect(onTap).not.toHaveBeenCalled();
});

test('the back button closes the panel', async () => {
  const { controller } = await openList();
  controller.show();
  await expect.element(page.getByText('投保人名称')).toBeVisible();
  history.back();
  await expect.poll(() => controller.isShow).toBe(false);
});

test('a panel that is called back half-way turns round where it stands', async () => {
  const { controller, moving } = await openList();
  const holdAt = (time: number) => {
    const animations = moving();
    expect(animations).not.toEqual([]);
    for (const animation of animations) {
      animation.pause();
      animation.currentTime = time;
    }
  };
  const mask = document.querySelector('[aria-label="关闭"]')!;
  // Only what has had a style before can move away from it.
  expect(getComputedStyle(mask).opacity).toBe('0');
  flushSync(() => controller.show());
  holdAt(100);
  expect(getComputedStyle(mask).opacity).toBe('0.25');
  flushSync(() => controller.hide());
  holdAt(0);
  expect(getComputedStyle(mask).opacity).toBe('0.25');
  holdAt(50);
  expect(Number(getComputedStyle(mask).opacity)).toBeLessThan(0.25);
});
