import { navigator } from '@/controller/router/navigator';
import type { ScreenRoute } from '@/controller/router/screen_route';

/** For screens whose watermark depends on more than their path, which the route table knows. */
export class WatermartPlugin {
  /** Lays the user's name over a screen and those that it opens. */
  static addCustomWatermark(screen: ScreenRoute): void {
    navigator.setWatermark(screen, true);
  }

  /** Keeps a screen and those that it opens free of the name, whatever lies beneath. */
  static removeWatermark(screen: ScreenRoute): void {
    navigator.setWatermark(screen, false);
  }
}
