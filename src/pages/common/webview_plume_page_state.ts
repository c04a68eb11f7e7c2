import { navigator } from '@/controller/router/navigator';
import { WebViewPage } from '@/model/common/web_view_page';
import { openOutside } from '@/platform/open_outside';
import { ScreenState } from '@/provider/screen_state';
import { isWebPage, readAddress, speaksForInsurer } from './web_address';
import { receive } from './web_channels';

export class WebViewPlumePageState extends ScreenState {
  readonly page = Object.assign(WebViewPage.fromJson(this.route.map), {
    shareTitle: null,
    showShareFlag: '0',
  });
  readonly address = readAddress(decode(this.page.url ?? ''));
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

  private readonly receive = ({ source, origin, data }: MessageEvent) => {
    const page = this.frame.current?.contentWindow;
    if (!page || source !== page || !speaksForInsurer(this.address!, origin)) return;
    receive(data, {
      call: (functionName, argument) =>
        // Should another page stand there by now, it learns nothing.
        page.postMessage(
          { function: functionName, argument },
          { targetOrigin: origin === 'null' ? '*' : origin },
        ),
      close: () => {
        if (navigator.top === this.route) navigator.pop();
      },
    });
  };
}

/** Addresses may come percent-escaped once more. One with a bare "%" is none of them. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
