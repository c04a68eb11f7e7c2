// Start-up, step by step. It hands every part what lies above it.
import '@/platform/stand_ins';
import '@/theme/base.css';
import { createRoot } from 'react-dom/client';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { StringLocalization } from '@/i18n/string_localization';
import { startServiceWorker } from '@/platform/app_update';
import { hasEnded } from '@/platform/application';
import { handleException, handleUntreatedException } from '@/utils/handle_exception';
import { fitScale } from '@/utils/num_ext';
import { RootWidget } from '@/widgets/base/root_widget';
import { WatermarkPhotos } from '@/widgets/pickers/watermark_photos';
import { watchForMissingCode } from './pages/common/missing_code';
import { Farewell } from './pages/common/start_screens';
import { routerItemList } from './pages/router_item_list';
import { start } from './pages/welcome_page/start';
import { WelcomePage } from './pages/welcome_page/welcome_page';
import {
  chooseWatermarkPhotos,
  openWatermarkCamera,
  WatermarkCameraSelectType,
} from './pages/workBench/commonTools/watermark_camera';

const root = createRoot(document.getElementById('root') as HTMLElement, {
  onUncaughtError: (error) => handleException(error),
});

document.title = StringLocalization.currentLocalized.appName;
if (hasEnded()) {
  document.getElementById('welcome')?.remove();
  root.render(<Farewell />);
} else {
  handleUntreatedException();
  watchForMissingCode();
  fitScale();
  addEventListener('resize', () => fitScale());
  startServiceWorker();
  RouterUtil.intitRoutes(routerItemList);
  WatermarkPhotos.take = (address) =>
    openWatermarkCamera(WatermarkCameraSelectType.selectUpload, { address });
  WatermarkPhotos.choose = chooseWatermarkPhotos;
  // Before that there is nothing to draw.
  openFirstScreen().then(() => root.render(<RootWidget />));
}

/** The welcome page comes only where the main page can't open yet. */
async function openFirstScreen() {
  const started = start();
  if (await started.catch(() => false)) return;
  const welcome = new ScreenRoute('', WelcomePage);
  welcome.arguments.start = started;
  navigator.push(welcome, () => {});
}
