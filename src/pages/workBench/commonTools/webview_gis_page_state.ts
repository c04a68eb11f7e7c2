import { RouterUtil } from '@/controller/router/router_util';
import { interceptBack } from '@/platform/back_button';
import { localhostServer } from '@/platform/web_view_proxy';
import { ScreenState } from '@/provider/screen_state';
import { LocationManager } from '@/services/common/location_manager';
import { handleUntreatedException } from '@/utils/handle_exception';
import { LogUtil } from '@/utils/log_util';
import { gisHandlers } from './gis_handlers';
import type { CallHandler, MapParameters, MapWindow } from './map_window';

export class WebViewGISPageState extends ScreenState {
  /** Without a network the map comes from the phone. */
  readonly address =
    this.route.map.offline === true
      ? localhostServer.address
      : `${location.origin}/dist_outline/index.html`;
  readonly title = this.route.map.readOnly === '1' ? '查看地块' : '绘制地块';
  status: 'loading' | 'shown' | 'failed' = 'loading';
  /** Each attempt has a frame of its own. */
  attempt = 0;

  private readonly handlers = gisHandlers(this.route.map, this);
  private releaseBack = () => {};

  override dispose(): void {
    this.releaseBack();
    LocationManager.stopLocation();
  }

  get isOpen(): boolean {
    return !this.route.leaving;
  }

  close(): void {
    if (this.isOpen) RouterUtil.pop();
  }

  /** The frame has loaded something: the map, or what the browser shows in its place. */
  async onLoad(frame: Window): Promise<void> {
    this.releaseBack();
    try {
      await this.start(frame);
      this.status = 'shown';
      // From now on only the map closes the page: it asks about unsaved work.
      this.releaseBack = interceptBack(() => LogUtil.get().debug('The map stays open'));
    } catch (error) {
      LogUtil.get().error(`WebView加载失败: ${this.address}`, error);
      this.status = 'failed';
    }
    this.setState();
  }

  /** Another page gets neither the handlers nor the token. */
  private async start(map: MapWindow): Promise<void> {
    if (map.location.href !== this.address || !map.go) throw new Error('This is not the map');
    LogUtil.get().debug(`✅ WebView加载完成: ${this.address}`);
    handleUntreatedException(map);
    const handlers = this.handlers as Record<string, (...args: unknown[]) => unknown>;
    // Copies, since the objects of another window aren't plain ones here.
    map.callHandler = ((name, ...args) => handlers[name]!(...structuredClone(args))) as CallHandler;
    await map.go(this.route.map as unknown as MapParameters);
  }

  retry(): void {
    this.attempt++;
    this.status = 'loading';
    this.setState();
  }
}
