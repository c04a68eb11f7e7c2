import { expect, onTestFinished, test, vi } from 'vitest';

test('an element tells that it has come to rest, but not under a finger', async () => {
  Reflect.deleteProperty(window, 'onscrollend');
  vi.resetModules();
  await import('@/platform/stand_ins');
  const scroller = document.createElement('div');
  scroller.style.cssText = 'height: 50px; overflow: scroll';
  scroller.innerHTML = '<div style="height: 500px"></div>';
  document.body.append(scroller);
  onTestFinished(() => scroller.remove());
  let ends = 0;
  let endedAt = 0;
  scroller.addEventListener('scrollend', ({ isTrusted }) => {
    // The browser of the tests knows the event, too.
    if (isTrusted) return;
    ends++;
    endedAt = scroller.scrollTop;
  });
  const touch = (type: string, ...touches: Touch[]) =>
    scroller.dispatchEvent(new TouchEvent(type, { touches, bubbles: true }));

  scroller.scrollTop = 100;
  await vi.waitFor(() => expect(ends).toBe(1));

  touch('touchstart', new Touch({ identifier: 0, target: scroller }));
  scroller.scrollTop = 200;
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(ends).toBe(1);
  touch('touchend');
  await vi.waitFor(() => expect(ends).toBe(2));

  const beBusy = () => {
    for (const end = performance.now() + 200; performance.now() < end; );
  };
  scroller.addEventListener('scroll', beBusy, { once: true });
  scroller.scrollTo({ top: 450, behavior: 'smooth' });
  await vi.waitFor(() => expect(ends).toBe(3));
  expect(endedAt).toBe(450);
});
