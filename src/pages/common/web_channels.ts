// What the insurer's pages can ask of the application. A page posts { channel, message } to the window
// around it, or to the port that it has got from there; an answer comes the same way as
// { function, argument } and names the page's function that takes it.
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { openOutside } from '@/platform/open_outside';
import { Api } from '@/services/api/api';
import { Alert } from '@/utils/alert';
import { fileToBase64 } from '@/utils/base64';
import { PdfView } from '@/widgets/base/pdf_view';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { readAddress } from './web_address';

interface Page {
  call(functionName: string, argument: string): void;
  close(): void;
}

type Channel = (message: string, page: Page) => unknown;

const channels: Record<string, Channel> = {
  PickImage: (functionName, page) =>
    CupertinoPick.pickImage(async ([photo]) => page.call(functionName, await fileToBase64(photo))),
  GetDeviceInfo: () => {},
  previewPDF: (message) => PdfView(withinReach(readObject(message).url ?? message)),
  ShowShareBtn: () => {},
  NavigateTo: (message) => {
    const request = readObject(message);
    if (request.url === undefined) return;
    if ('payUrl' in request) RouterUtil.navigateWithMap(request.url, request);
    else RouterUtil.navigateTo(request.url);
  },
  NavigateToWeb: (message) => {
    const address = readAddress(message);
    if (address) openOutside(address);
  },
  GetToken: async (functionName, page) =>
    page.call(functionName, (await AuthService.getToken()) || 'null'),
  NavigatorPop: (_, page) => page.close(),
  alert: (message) => Alert(message),
};

export function receive(data: unknown, page: Page): void {
  const { channel, message } = (data ?? {}) as Record<string, unknown>;
  if (typeof channel !== 'string' || typeof message !== 'string') return;
  if (Object.hasOwn(channels, channel)) channels[channel](message, page);
}

/** What a message in JSON holds; its "url" only when that is a text. */
function readObject(message: string): { url?: string; payUrl?: unknown } {
  try {
    const { url, ...others } = JSON.parse(message);
    return typeof url === 'string' ? { url, ...others } : {};
  } catch {
    return {};
  }
}

/** The gateway lets only our own server read its files, which forwards the same paths. */
function withinReach(address: string): string {
  const [, path] = address.split(Api.WEB_URL);
  return /^\/(temp\/)?api\//.test(path ?? '') ? Api.TEST_OPEN_URL + path : address;
}
