import { useScreenState } from '@/provider/screen_state';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import css from './webview_gis_page.module.css';
import { WebViewGISPageState } from './webview_gis_page_state';

/** The map application in its frame. It draws its own title bar, like the one shown until then. */
export default function WebViewGISPage() {
  const state = useScreenState(WebViewGISPageState);
  const { status } = state;
  return (
    <main className={css.page}>
      {status !== 'shown' && (
        <WYXAppBarWidget title={state.title} backgroundImage={false} onBack={() => state.close()} />
      )}
      {status === 'failed' ? (
        <div className={css.failed}>
          <ProductSearchNoContentPage message="地图加载失败" />
          <WYXTextButton text="重试" className={css.retry} onPressed={() => state.retry()} />
        </div>
      ) : (
        <iframe
          key={state.attempt}
          src={state.address}
          title="地图"
          className={status === 'loading' ? css.loading : undefined}
          onLoad={({ currentTarget }) => state.onLoad(currentTarget.contentWindow!)}
        />
      )}
    </main>
  );
}
