import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { CommonTools } from '@/controller/event/common_tools';
import { DownloadEvent, eventBus, NetWorkChangeEvent } from '@/controller/event/event_declaration';
import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { areaName } from '@/model/common/administration_model';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { isForgetful } from '@/platform/application';
import { Connectivity, watchNetwork } from '@/platform/network';
import { ScreenState } from '@/provider/screen_state';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { WorkArea } from '@/services/workbench/offline/work_area';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { LogUtil } from '@/utils/log_util';
import { areaTree } from '@/widgets/area/area_source';
import { pickInsureArea } from '@/widgets/area/pick_insure_area';
import { DownloadDialog } from './download_dialog';
import { openOfflineData } from './open_offline_data';

export class OfflinePageState extends ScreenState {
  /** The area to work in; nothing else of the record is used. */
  readonly area = new TemporarySaveReq();
  hasRisks = false;
  hasImageTypes = false;
  /** Whether the map of any town of the county is on the phone. */
  hasMaps = false;
  network = Connectivity.none;
  private stopWatching: (() => void)[] = [];

  override initState(): void {
    if (isForgetful()) {
      Alert('请将禾穗通添加到主屏幕，并从那里打开：Safari会清除一周未用的离线数据', 1);
    }
    underOverlay(() => this.init());
    this.stopWatching = [
      watchNetwork((network) => this.updateConnectionStatus(network)),
      eventBus.on(DownloadEvent, () => this.checkHasMaps()),
    ];
  }

  override dispose(): void {
    for (const stop of this.stopWatching) stop();
    // A photo that is taken elsewhere later on must not name this area.
    CommonTools.offlineAddress = null;
    OfflineService.closeLocalService();
    DatabaseManager.close();
  }

  /** The names of the county and what lies above it. */
  get countyName(): string {
    const { administrationname1, administrationname2, administrationname3 } = this.area;
    return [administrationname1, administrationname2, administrationname3].join('');
  }

  get countyCode(): string {
    return (this.area.administration3 ?? '').slice(0, 6);
  }

  private async init(): Promise<void> {
    await OfflineService.startLocalService();
    await OfflineService.copyDemoToSandBox();
    await OfflineService.creatTable();
    this.hasImageTypes = await OfflineService.cacheInsurancesData(CacheType.offline);
    this.hasRisks = (await CacheManager.openOffline().get('ISCACHEDRISK')) === '1';
    await this.getAdminition();
  }

  private updateConnectionStatus(network: Connectivity): void {
    this.network = network;
    this.setState();
    eventBus.fire(new NetWorkChangeEvent(network));
    this.keepNeighbours();
  }

  private async getAdminition(): Promise<void> {
    await WorkArea.fillIn(this.area);
    CommonTools.offlineAddress = areaName(this.area);
    this.keepNeighbours();
    await this.checkHasMaps();
  }

  /**
   * Sees to it that another town or village can be chosen offline, too: the lists of areas go with
   * each sign-out, while the area to work in stays.
   */
  private async keepNeighbours(): Promise<void> {
    const { administration1, administration2, administration3, administration4 } = this.area;
    if (this.network === Connectivity.none || !administration3) return;
    WorkArea.keepCode(this.area);
    const county = [administration1 ?? '', administration2 ?? '', administration3];
    const areasBelow = areaTree(CacheType.online);
    try {
      await areasBelow([]);
      await areasBelow(county);
      if (administration4) await areasBelow([...county, administration4]);
    } catch (error) {
      LogUtil.get().info(error);
    }
  }

  private async checkHasMaps(): Promise<void> {
    const { countyCode } = this;
    const sql = 'select pac from layer where pac like ? and download = 1';
    const hasMaps =
      countyCode.length === 6 && (await DatabaseManager.query(sql, [`${countyCode}%`])).length > 0;
    // Another county may have been chosen meanwhile.
    if (countyCode === this.countyCode) this.hasMaps = hasMaps;
    this.setState();
  }

  selectAddress(): void {
    const type = this.network === Connectivity.none ? CacheType.offline : CacheType.online;
    pickInsureArea(
      this.area,
      (chosen) => {
        assign(this.area, chosen);
        this.checkHasMaps();
        CommonTools.offlineAddress = areaName(this.area);
        WorkArea.takeFrom(this.area);
      },
      { type },
    );
  }

  /** What an earlier download has brought stays when this one fails. */
  async downloadRisks(): Promise<void> {
    if (!(await OfflineService.cacheRiskInfo())) return;
    this.hasRisks = true;
    Alert('险种数据下载成功');
    this.setState();
  }

  async downloadImageTypes(): Promise<void> {
    if (!(await OfflineService.cacheInsurancesData(CacheType.offline_refresh))) return;
    this.hasImageTypes = true;
    Alert('影像资料数据下载成功');
    this.setState();
  }

  openDownloads(): void {
    RouterUtil.navigateTo('/downnload/');
  }

  chooseTowns(): void {
    if (this.countyCode.length === 6) DownloadDialog.show(this.countyCode, this.countyName);
    else Alert('请先选择行政区划');
  }

  async addProposal(): Promise<void> {
    await this.checkHasMaps();
    if (!this.hasMaps) Alert('该行政区划下未下载离线地图，请下载地图后重试');
    else if (!this.hasImageTypes) Alert('请先下载验标影像资料数据');
    else if (!this.hasRisks) Alert('请先下载险种数据');
    else {
      this.area.isOffline = true;
      const text = JSON.stringify(this.area.toJsonForParm());
      RouterUtil.navigateWithParameter('/temporary_add/', text);
    }
  }

  openData(): void {
    openOfflineData(this.network);
  }
}
