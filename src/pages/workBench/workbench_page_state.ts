import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { openPictures } from '@/platform/pictures';
import { askForPosition } from '@/platform/position';
import { setStatusBar } from '@/platform/status_bar';
import { ScreenState } from '@/provider/screen_state';
import { Api } from '@/services/api/api';
import { Config } from '@/services/api/config';
import { AmapLocation } from '@/services/common/amap_location';
import { LocationManager } from '@/services/common/location_manager';
import { sharedRequest } from '@/services/common/shared_request';
import { UserInfoService } from '@/services/user/user_info_service';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { openWatermarkCamera, WatermarkCameraSelectType } from './commonTools/watermark_camera';

/** One tile of the proposal or the claim section. */
export interface TaskModel {
  /** Name of the picture among those of the workbench. */
  icon: string;
  title: string;
  subtitle?: string;
  /** The tile is granted to a user who holds any one of these rights. */
  ids: string[];
  route: string;
}

export interface Tool {
  icon: string;
  title: string;
  open: () => void;
}

const proposalTasks: TaskModel[] = [
  {
    title: '暂存单管理',
    icon: 'icon_zancundan',
    ids: ['proposal-web06', 'OVK.TEMPORARILYSTORE'],
    route: '/temporary_page/',
  },
  {
    title: '投保管理',
    icon: 'xingongshichakan',
    ids: ['proposal-web06', 'proposal-web07', 'proposal-web28'],
    route: '/insuranceManagement/',
  },
  {
    title: '保单查询',
    icon: 'xinbaodanchaxun',
    ids: ['proposal-web08', 'underwriting-web05'],
    route: '/queryPolicy/',
  },
  {
    title: '标的查验',
    icon: 'xinbiaodichayan',
    ids: ['proposal-web06', 'OVK.RISKVALIDATION'],
    route: '/newCheckItemAssis/',
  },
  {
    title: '公示查询',
    icon: 'gongshichaxun',
    ids: ['proposal-web29'],
    route: '/publicInquiry/',
  },
  {
    title: '核保管理',
    icon: 'xinhebaoguanli',
    ids: ['underwriting-web01'],
    route: '/underwitingManagement/',
  },
  {
    title: '自缴单管理',
    icon: 'payment',
    ids: ['proposal-web36', 'proposal-web37'],
    route: '/payment_manager/',
  },
  {
    title: '农户信息管理',
    icon: 'icon_manager',
    ids: ['proposal-web06'],
    route: '/customerCollection/',
  },
];

const claimTasks: TaskModel[] = [
  {
    title: '查勘',
    subtitle: '快速高效查勘',
    icon: 'chakanzhushou',
    ids: ['nxlp4', 'OVK.REGIST'],
    route: '/surveyAssisant/',
  },
  {
    title: '立案',
    subtitle: '便捷高效立案',
    icon: 'icon_lian',
    ids: ['nxlp5'],
    route: '/filing_case/',
  },
  {
    title: '理算',
    subtitle: '自动生成报告',
    icon: 'icon_lisuan',
    ids: ['nxlp6'],
    route: '/adjustment_list/',
  },
  {
    title: '核赔',
    subtitle: '灵活移动核赔',
    icon: 'hepei_icon',
    ids: ['nxlp7'],
    route: '/claimCheckListPage/',
  },
  {
    title: '赔案查看',
    subtitle: '一键查看赔案',
    icon: 'lipeichakan',
    ids: ['nxlp8'],
    route: '/compensateQuery/',
  },
];

const quickClaim: TaskModel = {
  title: '小额快赔',
  subtitle: '快速理赔',
  icon: 'quick_claim',
  ids: ['nxlp4'],
  route: '/quick_claims/',
};

const taskIcons = [...proposalTasks, ...claimTasks, quickClaim].map(({ icon }) => icon);
const toolIcons = ['xiangji', 'cemuyi', 'ocr', 'mianjihuansuan'];
openPictures('workbench', ['workbench_header_bg', 'tip', ...taskIcons, ...toolIcons]);

const proposalRights = [
  'management-web02',
  'underwriting-web01',
  'management-web37',
  'management-web38',
];
const claimRights = ['management-web20'];

export class WorkbenchPageState extends ScreenState {
  user = UserInfo.signedOut();
  /** Whether the user has been read, and with that what stands above the tools. */
  isReady = false;

  override initState(): void {
    setStatusBar('#dff7ec');
    this.getUserInfo();
  }

  private async getUserInfo(): Promise<void> {
    await this.readUser();
    await OfflineService.creatTable();
    if (this.user.isAgent) return;
    await UserInfoService.getWorkbenchMenu(this.user.comCode ?? '', { showLoading: false });
    await this.readUser();
  }

  private async readUser(): Promise<void> {
    this.user = await AuthService.getUserInfo();
    this.isReady = true;
    this.setState();
  }

  get menuIds(): string[] {
    return this.user.menuIdList ?? [];
  }

  get showsProposalTasks(): boolean {
    return this.opensSection(proposalRights);
  }

  get showsClaimTasks(): boolean {
    return this.opensSection(claimRights);
  }

  private opensSection(rights: string[]): boolean {
    return this.menuIds.some((id) => rights.includes(id) || id.includes('OVK'));
  }

  get proposalTasks(): TaskModel[] {
    return this.granted(proposalTasks);
  }

  get claimTasks(): TaskModel[] {
    const hasQuickClaims = Config.getConfig('QUICK_CLAIM_FLAG') !== '0';
    return this.granted(hasQuickClaims ? [...claimTasks, quickClaim] : claimTasks);
  }

  private granted(tasks: TaskModel[]): TaskModel[] {
    return tasks.filter(({ ids }) => ids.some((id) => this.menuIds.includes(id)));
  }

  readonly tools: Tool[] = [
    {
      title: '水印相机',
      icon: 'xiangji',
      open: () => openWatermarkCamera(WatermarkCameraSelectType.savePhotos),
    },
    {
      title: '测亩仪',
      icon: 'cemuyi',
      // A second tap meanwhile opens no second one.
      open: () => sharedRequest('测亩仪', () => this.measuringInstrument()),
    },
    { title: 'OCR工具', icon: 'ocr', open: () => RouterUtil.navigateTo('/ocrTool/') },
    {
      title: '面积换算',
      icon: 'mianjihuansuan',
      open: () => RouterUtil.navigateTo('/areaConvert/'),
    },
  ];

  /** Opens the acre-measuring page where the user stands. */
  private async measuringInstrument(): Promise<void> {
    if (!(await askForPosition())) return void Alert('需要定位权限!');
    showLoading();
    try {
      const place = LocationManager.latestFix ?? (await new AmapLocation().getLoction());
      const url = Api.getUrl(place?.latitude ?? '', place?.longitude ?? '');
      const { WebViewPage } = await import('../common/webview_page');
      const map = { title: '测亩仪', url, flag: '0' };
      RouterUtil.push(assign(new ScreenRoute('', WebViewPage), { map }));
    } finally {
      closeLoading();
    }
  }
}
