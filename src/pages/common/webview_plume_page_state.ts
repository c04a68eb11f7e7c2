import { ScreenState } from '@/provider/screen_state';
import { safeStr } from '@/utils/json_analytic';

export class WebViewPlumePageState extends ScreenState {
  readonly url = readAddress(safeStr(this.route.map.url));
  readonly title = safeStr(this.route.map.title) || '青岚保险';
  readonly hasAppBar = this.route.map.appBarFlag !== '1';

  /** The colour comes as one number: alpha, red, green and blue. */
  private readonly argb = Number(this.route.map.backgroundColor ?? 0xff31d493);

  get backgroundColor(): string {
    const [alpha, red, green, blue] = [24, 16, 8, 0].map((shift) => (this.argb >>> shift) & 0xff);
    return `rgb(${red} ${green} ${blue} / ${(alpha ?? 0) / 255})`;
  }

  get isLight(): boolean {
    return (this.argb & 0xffffff) === 0xffffff;
  }

  /** A page from our own address, as the sample gateway's are, may not reach what we store. */
  get sandbox(): string | undefined {
    const isOurs = new URL(this.url).origin === location.origin;
    return isOurs ? 'allow-scripts allow-forms' : undefined;
  }
}

/** The address may come percent-escaped once more. Only web pages are shown. */
function readAddress(text: string): string {
  try {
    const { href, protocol } = new URL(decodeURIComponent(text), location.href);
    return ['https:', 'http:'].includes(protocol) ? href : 'about:blank';
  } catch {
    return 'about:blank';
  }
}
