import type { ComponentType } from 'react';
import { eventBus, UserInfoChangeEvent } from '@/controller/event/event_declaration';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { BurialPointModel } from '@/model/common/burial_point_model';
import { setCrashUser } from '@/platform/crash_reporter';
import { type Device, readDevice } from '@/platform/device';
import { openPictures } from '@/platform/pictures';
import { removeWelcomePicture } from '@/platform/welcome_picture';
import { BaseState } from '@/provider/base_state';
import { BurialPointService } from '@/services/common/burial_point_service';
import { setBuglyWithUserToken } from '@/utils/handle_exception';
import { LogUtil } from '@/utils/log_util';
import { HomePage } from '../home/home_page';

/** What can wait until the first screen is in use. */
const afterStartMs = 5000;

interface HomeInfo {
  label: string;
  icon: string;
  /** Loads the tab's page. */
  page: () => Promise<{ default: ComponentType }>;
}

const homeTab: HomeInfo = {
  label: '首页',
  icon: 'home',
  page: async () => ({ default: HomePage }),
};
const workbenchTab: HomeInfo = {
  label: '工作台',
  icon: 'workBench',
  page: () => import('../workBench/workbench_page'),
};
const userTab: HomeInfo = {
  label: '我的',
  icon: 'my',
  page: () => import('../user/user_main_page'),
};

export const tabs = [homeTab, workbenchTab, userTab];

export class MainPageState extends BaseState {
  tab = homeTab;
  activeWidget: ComponentType = HomePage;
  /** The tab that was tapped last; its page may still be on its way. */
  private wanted = homeTab;

  override initState(): void {
    removeWelcomePicture();
    requestIdleCallback(() => this.prefetchTabs());
    setTimeout(() => this.saveCustomBurialPoint(), afterStartMs);
    setTimeout(() => this.configBugly(), afterStartMs);
    this.subscriptions.add(
      // A record that arrives after another user has signed in is not theirs.
      eventBus.on(UserInfoChangeEvent, ({ userInfo }) =>
        AuthService.updateUserInfo({ usercode: userInfo.usercode }, userInfo),
      ),
    );
  }

  /** Fetches what the user opens next; whoever is signed out goes to the sign-in page. */
  private async prefetchTabs(): Promise<void> {
    openPictures('home', ['home', 'workBench_active', 'my_active']);
    // From the phone: code that the network has lost once can't be asked for again.
    await navigator.serviceWorker.ready;
    const isSignedOut = (await AuthService.getToken()) === '';
    await (isSignedOut ? import('../user/user_login_page') : userTab.page());
    await workbenchTab.page();
  }

  /** Shows another tab, made anew; the user centre is for signed-in users. */
  async ontap(tab: HomeInfo): Promise<void> {
    this.wanted = tab;
    if (tab === this.tab) return;
    LogUtil.get().debug(`开始进行页面切换了,切换到:${tab.label}`);
    // Only where it matters: right after the start the record takes a while.
    if (tab === userTab && !(await AuthService.getUserInfo()).loginFlag) {
      LogUtil.get().debug('切换到我的页面,当前用户状态:false');
      RouterUtil.navigateTo('/userLogin/', { clearStack: true });
      return;
    }
    const page = await tab.page();
    if (tab !== this.wanted) return;
    this.tab = tab;
    this.activeWidget = page.default;
    this.setState();
  }

  /** Tells the insurer which product, kind of user and device are in use. */
  private async saveCustomBurialPoint(): Promise<void> {
    if ((await AuthService.getToken()) === '') return;
    const { isAgent, usercode, username } = await AuthService.getUserInfo();
    const event = BurialPointModel.with({
      burialPointFieldV1: '禾穗通',
      burialPointFieldV2: 'ovk',
      burialPointFieldV3: isAgent ? '15' : '3',
      burialPointFieldV4: isAgent ? '协保员' : '业务员',
      burialPointFieldV5: usercode,
      burialPointFieldV6: username,
      burialPointFieldV7: deviceText(await readDevice()),
    });
    await BurialPointService.saveCustomBurialPoint(event);
  }

  private async configBugly(): Promise<void> {
    const token = await AuthService.getToken();
    if (token === '') return;
    setBuglyWithUserToken(token);
    setCrashUser((await AuthService.getUserInfo()).usercode ?? '');
  }
}

export const deviceText = ({ brand, name, release }: Device): string =>
  `${name.includes(brand) ? name : `${brand} ${name}`}-Android${release}`;
