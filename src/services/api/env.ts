// Which of the insurer's three environments the application talks to.
import { settings } from '@/platform/settings';

export const config = {
  /** 2 production, 3 acceptance, anything else test. Start-up takes it from the settings. */
  envStatus: 2,
};

export class Env {
  static get isPro() {
    return config.envStatus === 2;
  }
  static get isUat() {
    return config.envStatus === 3;
  }

  /** The value of the running environment. */
  static choose<T>(production: T, uat: T, test: T): T {
    return Env.isPro ? production : Env.isUat ? uat : test;
  }

  static get buglyAndroidID() {
    return Env.isPro ? settings.crashId.production : settings.crashId.other;
  }
}
