import type { PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { closeLoading } from '@/controller/event/loading_event';
import { ScreenState } from '@/provider/screen_state';
import { LogUtil } from '@/utils/log_util';
import { openPdf } from './pdf_document';

/** On a slow network the user may wait no longer, and leave. */
const patienceMs = 30_000;

export class PDFScreenState extends ScreenState {
  pdf?: PDFDocumentProxy;
  failed = false;
  private readonly loading = openPdf(String(this.route.map.url));

  override async initState(): Promise<void> {
    const settled = this.load();
    const patience = new Promise((end) => setTimeout(end, patienceMs));
    await Promise.race([settled, this.route.closed, patience]);
    closeLoading();
  }

  private async load(): Promise<void> {
    try {
      this.pdf = await this.loading.promise;
    } catch (error) {
      LogUtil.get().warning('The PDF cannot be shown', error);
      this.failed = true;
    }
    this.setState();
  }

  override dispose(): void {
    this.loading.destroy();
  }
}
