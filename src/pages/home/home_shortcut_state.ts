import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { ScreenState } from '@/provider/screen_state';
import { Api } from '@/services/api/api';

interface ShortCutBox {
  label: string;
  icon: string;
  /** Any one of these rights grants it. */
  ids: string[];
  open: () => void;
}

export class HomeShortcutState extends ScreenState {
  /** Whether the user is known; at a start the record takes a moment longer than the page. */
  isReady = false;
  private user = UserInfo.signedOut();

  private readonly all: ShortCutBox[] = [
    {
      label: '经营概况',
      icon: 'managementStatu',
      ids: ['management-web25'],
      open: () => this.managementStatu(),
    },
    {
      label: '保单查询',
      icon: 'three_rural_service_network',
      ids: ['underwriting-web05', 'proposal-web08'],
      open: () => RouterUtil.navigateTo('/queryPolicy/'),
    },
    {
      label: '赔案查看',
      icon: 'vehicleManage',
      ids: ['nxlp8'],
      open: () => RouterUtil.navigateTo('/compensateQuery/'),
    },
  ];

  override initState(): void {
    this.getUserInfo();
  }

  private async getUserInfo(): Promise<void> {
    this.user = await AuthService.getUserInfo();
    this.isReady = true;
    this.setState();
  }

  get shortcuts(): ShortCutBox[] {
    return this.all.filter(({ ids }) => ids.some((id) => this.user.menuIdList?.includes(id)));
  }

  /** The insurer's overview of the business, which knows the user by the token. */
  private async managementStatu(): Promise<void> {
    const token = await AuthService.getToken();
    const { comCode } = await AuthService.getUserInfo();
    const [user, institution] = [token, comCode ?? ''].map(encodeURIComponent);
    const query = `?token=${user}&terminalId=APP&comcode=${institution}`;
    RouterUtil.navigateToURL(Api.PROPOSAL_URL + query);
  }
}
