import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { LogUtil } from '@/utils/log_util';
import { printableAddress } from '@/utils/secrets';

/** Opens the PDF at an address on a screen of its own, which takes the loading overlay away. */
export async function PdfView(url: string): Promise<void> {
  LogUtil.get().info(`开始下载PDF:${printableAddress(url)}`);
  showLoading();
  try {
    const { PDFScreen } = await import('./pdf_screen');
    RouterUtil.push(assign(new ScreenRoute('', PDFScreen), { map: { url } }));
  } catch (error) {
    LogUtil.get().warning(`文件下载出现错误:${printableAddress(url)}`, error);
    closeLoading();
    Alert('暂不支持预览该电子保单');
  }
}
