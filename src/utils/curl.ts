// Writes a request as a shell command, so that a developer can repeat it.
import { printable, printableAddress } from './secrets';

interface PrintedRequest {
  url: string;
  method: string;
  headers: Record<string, unknown>;
  body?: unknown;
}

/** Photographs would fill the log. */
const silentAddresses = ['/file/upload', '/uploadImage', '/public/ocr/'];

/** One argument of the shell. */
const quoted = (text: string) => `'${text.replaceAll("'", `'\\''`)}'`;

export class CurlGenerator {
  /** The command, or nothing for an upload. */
  static printCurl({ url, method, headers, body }: PrintedRequest): string | null {
    if (silentAddresses.some((path) => url.includes(path))) return null;
    const address = quoted(printableAddress(url));
    const headerPart = Object.entries(headers)
      .filter(([name]) => name.toLowerCase() !== 'authorization')
      .map(([name, value]) => `-H ${quoted(`${name}:${value}`)} `)
      .join('');
    switch (method.toUpperCase()) {
      case 'POST':
        return `curl ${address} -X POST --data ${quoted(printable(body))} ${headerPart}`;
      case 'GET':
        return `curl ${address} ${headerPart} `;
      default:
        return '暂不支持除了get和post以外其他请求方法的curl生成';
    }
  }
}
