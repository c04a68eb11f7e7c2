// Screens with personal data name the user who looks at them, so that a photograph of the screen does.
import { navigator } from '@/controller/router/navigator';
import type { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';

export class WatermartPlugin {
  /** Lays the watermark over a screen, where it stays until it is removed or the screen closes. */
  static async addCustomWatermark(screen: ScreenRoute): Promise<void> {
    const { username, usercode } = await AuthService.getUserInfo();
    navigator.setWatermark(screen, `${username ?? ''}-${usercode ?? ''}`);
  }

  static removeWatermark(screen: ScreenRoute): void {
    navigator.setWatermark(screen, null);
  }
}
