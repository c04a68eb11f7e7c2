import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import type { Connectivity } from '@/platform/network';

/** Opens the list of offline proposals, which learns of the network only when that changes. */
export const openOfflineData = (network: Connectivity): Promise<unknown> =>
  RouterUtil.pushLoaded(async () => {
    const { default: OfflineDataPage } = await import('./offline_data_page');
    return new ScreenRoute('', () => <OfflineDataPage network={network} />);
  });
