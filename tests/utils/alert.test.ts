import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Alert } from '@/utils/alert';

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
