import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { cleanup } from 'vitest-browser-react';
import { navigator as screens } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import WebViewPlumePage from '@/pages/common/webview_plume_page';
import { settings } from '@/platform/settings';
import { PdfView } from '@/widgets/base/pdf_view';
import { openScreen } from '../support/screens';
import { recordToasts } from '../support/toasts';

// The code that reads documents is large, and has tests of its own.
vi.mock('@/widgets/base/pdf_view', () => ({ PdfView: vi.fn() }));

const gateway = 'https://gateway.invalid';
const content = 'https://content.invalid';

beforeEach(() => {
  settings.webUrl.production = gateway;
  settings.contentUrl = content;
});

afterEach(() => {
  settings.webUrl.production = '';
  settings.contentUrl = '';
});

const frame = () => page.getByTitle(/./).element() as HTMLIFrameElement;

async function open(map: Record<string, unknown>) {
  // The page before takes its entries out of the history meanwhile.
  await cleanup();
  await openScreen(WebViewPlumePage, { path: '/openurl/', map });
}

/** What the page in the frame posts, as it arrives here. */
async function post(
  channel: string,
  message: unknown,
  origin = gateway,
  source = frame().contentWindow,
) {
  dispatchEvent(new MessageEvent('message', { data: { channel, message }, origin, source }));
}

test('a web page opened without a network comes with the network', async () => {
  const connection = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await open({ url: gateway });
  await expect.element(page.getByText('网络连接中断')).toBeVisible();
  connection.mockReturnValue(true);
  dispatchEvent(new Event('online'));
  await expect.element(page.getByTitle('青岚保险')).toBeVisible();
});

test('addresses may come percent-escaped; only web pages are shown', async () => {
  for (const [url, shown] of [
    [`${gateway}/a?b=%E5%86%9C#/c`, `${gateway}/a?b=%E5%86%9C#/c`],
    [encodeURIComponent(`${gateway}/a?b=1`), `${gateway}/a?b=1`],
    [`${gateway}/a?rate=5%`, `${gateway}/a?rate=5%`],
  ]) {
    await open({ url });
    expect(frame().src).toBe(shown);
  }
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(null);
  for (const url of ['javascript:alert(1)', 'data:text/html,x', '', `${gateway}/清单.xlsx`]) {
    await open({ url });
    await expect.element(page.getByText('此页面无法在应用内打开')).toBeVisible();
  }
  const opened = [`${gateway}/${encodeURIComponent('清单')}.xlsx`, '_blank', 'noopener'];
  expect(openWindow.mock.calls).toEqual([opened]);
  // An iPhone opens it by a tap only.
  await page.getByRole('button', { name: '在浏览器中打开' }).click();
  expect(openWindow.mock.calls).toEqual([opened, opened]);
});

test('the bar takes title and colour, and only the text "1" hides it', async () => {
  await open({ url: gateway, appBarFlag: 1, backgroundColor: 0xff336699 });
  const title = page.getByRole('heading', { name: '青岚保险' });
  const bar = title.element().parentElement;
  expect(bar).toHaveStyle({ backgroundColor: 'rgb(51, 102, 153)' });
  await open({ url: gateway, appBarFlag: '1' });
  await expect.element(title).not.toBeInTheDocument();
});

test("the channels and the phone's devices are for the insurer's own pages", async () => {
  const toasts = recordToasts();
  const own = location.origin;
  for (const [url, origin, isHeard] of [
    [`${gateway}/app/x`, gateway, true],
    [`${content}/cms/x`, content, true],
    // A link has led somewhere else.
    [`${gateway}/app/x`, 'https://stranger.invalid', false],
    [`${gateway}/app/x`, 'null', false],
    ['https://stranger.invalid/', 'https://stranger.invalid', false],
    [`${own}/app/x`, 'null', false],
  ] as const) {
    await open({ url });
    await post('alert', `${url} ${origin}`, origin);
    expect(toasts.length, `${url} ${origin}`).toBe(isHeard ? 1 : 0);
    expect(frame().allow !== '').toBe(url.startsWith(gateway) || url.startsWith(content));
    toasts.length = 0;
  }
});

test("pages at our address are kept from our storage, and aren't heard without their port", async () => {
  const toasts = recordToasts();
  settings.webUrl.production = '';
  settings.contentUrl = '';
  for (const path of ['/app/common/activity/', '/temp/api/v1/insurance/public/file/view/F1']) {
    await open({ url: location.origin + path });
    expect(frame().sandbox.contains('allow-same-origin')).toBe(false);
    await post('alert', path, 'null');
    await post('alert', path, location.origin);
  }
  expect(toasts).toEqual([]);
});

test('the browser gets an address without the sign-in token', async () => {
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(null);
  await open({ url: `${gateway}/app/#/summary?token=a%2Bb&terminalId=APP` });
  await page.getByRole('button', { name: '在浏览器中打开' }).click();
  expect(openWindow.mock.lastCall![0]).toBe(`${gateway}/app/#/summary?terminalId=APP`);
});

test('a page opens screens, documents and other addresses, and closes itself', async () => {
  const navigateTo = vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValue(undefined);
  const navigateWithMap = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(null);
  await open({ url: gateway });

  for (const message of ['/queryPolicy/', '{"url":1}', 'null', 7])
    await post('NavigateTo', message);
  await post('NavigateTo', '{"url":"/queryPolicy/"}');
  expect(navigateTo.mock.calls).toEqual([['/queryPolicy/']]);
  const payment = { url: '/payment_manager/', payUrl: 'https://pay.invalid' };
  await post('NavigateTo', JSON.stringify(payment));
  expect(navigateWithMap.mock.calls).toEqual([['/payment_manager/', payment]]);

  // The gateway's files come through our own server.
  const file = '/temp/api/v1/insurance/public/file/view/F1';
  for (const [message, url] of [
    [`${content}/a.pdf`, `${content}/a.pdf`],
    [JSON.stringify({ url: gateway + file }), location.origin + file],
  ]) {
    await post('previewPDF', message);
    expect(PdfView).toHaveBeenLastCalledWith(url);
  }

  for (const address of ['javascript:alert(1)', 'nonsense', 'https://x.invalid/'])
    await post('NavigateToWeb', address);
  expect(openWindow.mock.calls).toEqual([['https://x.invalid/', '_blank', 'noopener']]);

  for (const channel of ['GetDeviceInfo', 'ShowShareBtn', 'toString']) await post(channel, '');
  await post('NavigatorPop', '', gateway, window);
  expect(screens.top?.name).toBe('/openurl/');
  await post('NavigatorPop', '');
  expect(screens.top?.name).toBe('/');
});
