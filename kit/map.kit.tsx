import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { AuthService } from '@/controller/session/auth_service';
import { LoginReq } from '@/model/user/login_resp';
import { UserInfoService } from '@/services/user/user_info_service';
import { UserLoginService } from '@/services/user/user_login_service';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import { DownloadTask } from '@/services/workbench/offline/download_task';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { openMap } from '@/services/workbench/open_map';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';

export const title = '地图';

async function signIn() {
  await OfflineService.creatTable_camera();
  if (await AuthService.getToken()) return;
  const account = 'lihua';
  const request = { account, password: 'Hesui@2026', systemCode: 'agricultureApp' };
  const { token } = await UserLoginService.login(LoginReq.with(request));
  await AuthService.setToken(token);
  await UserInfoService.getUserInfo(account);
}

/** Puts the offline map and the package of one town on the phone, as the offline workbench does. */
async function prepareOffline() {
  showLoading();
  try {
    await OfflineService.creatTable();
    await OfflineService.startLocalService();
    await OfflineService.copyDemoToSandBox();
    if ((await DownloadManager.allTasks()).length > 0) return;
    const towns = await OfflineService.getTownList('320832', '江苏省淮安市泽安县');
    const task = new DownloadTask(towns.find(({ name }) => name === '稻香镇')!);
    await DownloadManager.addTasks([task]);
    await task.startDownload();
  } finally {
    closeLoading();
  }
}

const area = '320832101201';
const proposal = { area, proposalno: 'T3208322026000118', appliname: '沈桂芳', type: '1' } as const;
const claim = {
  area,
  proposalno: '23208322026000031',
  registno: '43208322026000027',
  type: '2',
} as const;

const samples: Record<string, () => Promise<unknown>> = {
  投保地块: () => openMap(proposal),
  新暂存单: () => openMap({ ...proposal, proposalno: 'T3208322026000999' }),
  受灾地块: () => openMap(claim),
  查看地块: () => openMap({ ...claim, readOnly: '1' }),
  离线地块: async () => {
    await prepareOffline();
    await openMap({ ...proposal, proposalno: 'T1781750000000lihua', offline: true });
  },
};

export default function Maps() {
  return Object.entries(samples).map(([name, open]) => (
    <WYXTextButton key={name} text={name} onPressed={() => signIn().then(open)} />
  ));
}
