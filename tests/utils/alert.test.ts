import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Alert } from '@/utils/alert';

test('a long message stays until it can have been read', () => {
  vi.useFakeTimers();
  const messages = [
    '请核对支付对象',
    '付款金额合计900元，与赔款1000元不一致，请核对出险分户、核定损失和支付对象',
  ];
  for (const message of messages) Alert(message, 2);
  const isShown = (message: string) => page.getByText(message).elements().length > 0;
  const seen = [2500, 1000, 4000].map((time) => {
    vi.advanceTimersByTime(time);
    return messages.map(isShown);
  });
  expect(seen).toEqual([
    [false, true],
    [false, true],
    [false, false],
  ]);
});

test('messages of one moment stand below one another, equal ones once', () => {
  for (const line of [1, 2, 1, 3]) Alert(`请输入序列${line}的户名`);
  const toasts = page.getByRole('alert').elements();
  expect(toasts.map(({ textContent }) => textContent)).toEqual(
    [1, 2, 3].map((line) => `请输入序列${line}的户名`),
  );
  const tops = toasts.map((toast) => toast.getBoundingClientRect().top);
  expect(new Set(tops).size).toBe(3);
  expect(tops).toEqual(tops.toSorted((one, other) => one - other));
});
