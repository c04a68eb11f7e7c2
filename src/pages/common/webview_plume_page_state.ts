import { navigator } from '@/controller/router/navigator';
import { WebViewPage } from '@/model/common/web_view_page';
import { openOutside } from '@/platform/open_outside';
import { ScreenState } from '@/provider/screen_state';
import { assign } from '@/utils/assign';
import { isInsurers, isSample, isWebPage, readAddress } from './web_address';
import { receive } from './web_channels';

export class WebViewPlumePageState extends ScreenState {
  readonly page = assign(WebViewPage.fromJson(this.route.map), {
    shareTitle: null,
    showShareFlag: '0',
  });
  readonly address = readPossiblyEncoded(this.page.url ?? '');
  /** The frame that shows the page. */
  readonly frame: { current: HTMLIFrameElement | null } = { current: null };

  /** The colour comes as one number: alpha, red, green and blue. */
  private readonly argb = Number(this.route.map.backgroundColor ?? 0xff31d493);

  override initState(): void {
    addEventListener('message', this.receive);
    if (this.address && !isWebPage(this.address)) openOutside(this.address);
  }

  override dispose(): void {
    removeEventListener('message', this.receive);
  }

  get title(): string {
    return this.page.title || '青岚保险';
  }

  get hasAppBar(): boolean {
    return this.page.appBarFlag !== '1';
  }

  get backgroundColor(): string {
    const [alpha, red, green, blue] = [24, 16, 8, 0].map((shift) => (this.argb >>> shift) & 0xff);
    return `rgb(${red} ${green} ${blue} / ${(alpha ?? 0) / 255})`;
  }

  get isLight(): boolean {
    return (this.argb & 0xffffff) === 0xffffff;
  }

  /**
   * A page at our own address has no origin in its sandbox, to which an answer could go. It gets a port
   * of its own, which a page that a link leads to hasn't.
   */
  readonly connect = () => {
    if (!isSample(this.address!)) return;
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = ({ data }) => this.answer(data, (answer) => port1.postMessage(answer));
    this.frame.current!.contentWindow!.postMessage(null, '*', [port2]);
  };

  private readonly receive = ({ source, origin, data }: MessageEvent) => {
    const page = this.frame.current?.contentWindow;
    if (!page || source !== page || !isInsurers(origin)) return;
    // Should another page stand there by now, it learns nothing.
    this.answer(data, (answer) => page.postMessage(answer, origin));
  };

  private answer(request: unknown, send: (answer: object) => void): void {
    receive(request, {
      call: (functionName, argument) => send({ function: functionName, argument }),
      close: () => {
        if (navigator.top === this.route) navigator.pop();
      },
    });
  }
}

/** An address may come percent-escaped as a whole; the escapes in any other belong to it. */
function readPossiblyEncoded(text: string): URL | null {
  const address = readAddress(text);
  if (address) return address;
  try {
    return readAddress(decodeURIComponent(text));
  } catch {
    return null;
  }
}
