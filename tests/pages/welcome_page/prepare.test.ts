import { expect, test, vi } from 'vitest';
import { prepare } from '@/pages/welcome_page/prepare';

// A page that has started before has its storage already.
test('a browser that may store nothing is told of in the language of the user', async () => {
  const refusal = new DOMException('The request was denied.', 'SecurityError');
  vi.spyOn(window.navigator.locks, 'request').mockRejectedValue(refusal);
  // The settings don't come before that.
  vi.spyOn(window, 'fetch').mockReturnValue(new Promise(() => {}));
  await expect(prepare()).rejects.toThrow('手机存储无法打开');
});
