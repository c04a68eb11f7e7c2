import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { QXCountdownButton } from '@/widgets/secure_input/wyx_countdown_widget';

const button = page.getByRole('button');
const onSend = vi.fn<() => Promise<boolean>>();

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  await render(
    <QXCountdownButton
      seconds={60}
      idleText="获取验证码"
      countingText="%s秒后重试"
      onSend={onSend}
    />,
  );
});

test('it counts from 60 to 0, then another code can be asked for', async () => {
  onSend.mockResolvedValueOnce(false).mockResolvedValue(true);
  await button.click();
  await expect.element(button).toHaveTextContent('获取验证码');
  await button.click();
  for (const [seconds, text] of [
    [0, '60秒后重试'],
    [1, '59秒后重试'],
    [59, '0秒后重试'],
    [1, '获取验证码'],
  ] as const) {
    vi.advanceTimersByTime(seconds * 1000);
    await expect.element(button).toHaveTextContent(text);
  }
  await button.click();
  expect(onSend).toHaveBeenCalledTimes(3);
});

test('a tap while a code is asked for sends no second one', async () => {
  let answer = (_sent: boolean) => {};
  onSend.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  await button.click();
  await button.click({ force: true });
  expect(onSend).toHaveBeenCalledOnce();
  answer(false);
  await expect.element(button).toBeEnabled();
});

test('it follows the clock through a sleep of the phone, and a clock set back delays nothing', async () => {
  onSend.mockResolvedValue(true);
  await button.click();
  await expect.element(button).toHaveTextContent('60秒后重试');
  vi.setSystemTime(Date.now() + 29_000);
  vi.advanceTimersByTime(1000);
  await expect.element(button).toHaveTextContent('30秒后重试');
  vi.setSystemTime(Date.now() - 3_600_000);
  vi.advanceTimersByTime(1000);
  await expect.element(button).toHaveTextContent('29秒后重试');
});
