import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { PdfPage } from './pdf_page';
import css from './pdf_screen.module.css';
import { PDFScreenState } from './pdf_screen_state';
import { ZoomView } from './zoom_view';

/** Opened by `PdfView`. */
export function PDFScreen() {
  const { pdf, failed } = useScreenState(PDFScreenState);
  return (
    <div className={css.screen}>
      <WYXAppBarWidget
        title="PDF查看页面"
        titleStyle={WYXStyles.s18_cFF000000_bold}
        backgroundImage={false}
      />
      {pdf ? (
        <ZoomView>
          <div className={css.pages}>
            {Array.from({ length: pdf.numPages }, (_, i) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a page is its number
              <PdfPage key={i} pdf={pdf} number={i + 1} />
            ))}
          </div>
        </ZoomView>
      ) : (
        <p className={css.message} role="status">
          {failed ? '文档加载失败，请检查网络后重试' : '正在加载文档…'}
        </p>
      )}
    </div>
  );
}
