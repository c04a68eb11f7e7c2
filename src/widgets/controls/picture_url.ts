// What an address says about the picture behind it, and why one doesn't come.
import { causeOf } from '@/platform/http';

const fileTypes = {
  pdf: /\.pdf$/,
  word: /\.docx?$/,
  excel: /\.xlsx?$/,
  ppt: /\.pptx?$/,
  txt: /\.txt$/,
  archive: /\.(zip|rar)$/,
};

export type FileType = keyof typeof fileTypes | 'file';

const path = (url: string) => url.split(/[?#]/, 1)[0].toLowerCase();

export const isImageUrl = (url: string) =>
  /\.(jpe?g|png|gif|bmp|webp|svg|ico)$|\/(image|img|photo|picture)\//.test(path(url));

export function fileType(url: string): FileType {
  const types = Object.keys(fileTypes) as (keyof typeof fileTypes)[];
  return types.find((type) => fileTypes[type].test(path(url))) ?? 'file';
}

export type Failure = '网络连接中断' | '加载超时' | '图片不存在' | '图片加载失败';

const patienceMs = 5000;

/** The browser doesn't say why a picture failed, so its address is asked once more. */
export async function failureOf(url: string): Promise<Failure> {
  // The application's own pictures are on the phone.
  if (url.startsWith('/images/')) return '图片加载失败';
  const patience = AbortSignal.timeout(patienceMs);
  try {
    const { status } = await fetch(url, {
      method: 'HEAD',
      mode: 'no-cors',
      signal: patience,
    });
    return status === 404 ? '图片不存在' : '图片加载失败';
  } catch (error) {
    return causeOf(error, patience).name === 'TimeoutError' ? '加载超时' : '网络连接中断';
  }
}
