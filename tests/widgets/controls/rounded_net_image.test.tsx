import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { AvatarPic } from '@/widgets/controls/avatar_pic';
import { RoundedNetImage } from '@/widgets/controls/rounded_net_image';

test.each([
  ['https://gateway.example/清单.XLSX?v=2', 'EXCEL'],
  ['https://gateway.example/notice.pdf#page=2', 'PDF'],
  ['https://gateway.example/file/view/12', 'FILE'],
  ['', 'FILE'],
])('%s is shown as a file, without a download', async (url, type) => {
  const { container } = await render(<RoundedNetImage url={url} />);
  expect(container.textContent).toBe(`${type}非图片文件`);
  expect(container.querySelector('img')).toBeNull();
});

test.each<[string, string, () => Promise<Response>]>([
  ['图片不存在', '/none/A.JPG?v=1#top', async () => new Response(null, { status: 404 })],
  ['图片加载失败', '/none/img/12', async () => new Response('no picture')],
  ['网络连接中断', '/none/a.png', () => Promise.reject(new TypeError('Failed to fetch'))],
  [
    '加载超时',
    '/none/a.png',
    () => Promise.reject(new DOMException('signal timed out', 'TimeoutError')),
  ],
])('a picture that does not come says %s', async (message, url, answer) => {
  vi.spyOn(window, 'fetch').mockImplementationOnce(answer);
  await render(<RoundedNetImage url={url} />);
  await expect.element(page.getByText(message)).toBeVisible();
});

test('a picture that failed is asked for again when the network is back', async () => {
  vi.spyOn(window, 'fetch')
    .mockRejectedValueOnce(new TypeError('Failed to fetch'))
    .mockResolvedValueOnce(new Response(null, { status: 404 }));
  await render(<RoundedNetImage url="/none/a.png" />);
  await expect.element(page.getByText('网络连接中断')).toBeVisible();
  dispatchEvent(new Event('online'));
  await expect.element(page.getByText('图片不存在')).toBeVisible();
});

const dot = 'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
const address = `${location.origin}/images/common/copy_icon.svg`;

test.each([
  ['the picture', dot, `data:;base64,${dot}`],
  ['the picture at an address', address, address],
  ['a drawn one instead of none', '', '/images/user/userImgeDefault.svg'],
  ['a drawn one instead of a broken one', 'AAAA', '/images/user/userImgeDefault.svg'],
  ['a drawn one offline', 'http://localhost:1/view/12', '/images/user/userImgeDefault.svg'],
])('a user has %s', async (_, image, source) => {
  const { container } = await render(<AvatarPic image={image} />);
  const picture = container.querySelector('img')!;
  await expect.poll(() => picture.getAttribute('src')).toBe(source);
  await expect.poll(() => picture.naturalWidth).toBeGreaterThan(0);
});
