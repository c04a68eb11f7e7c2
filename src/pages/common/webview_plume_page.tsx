import { useEffect, useState } from 'react';
import { onReconnect } from '@/platform/application';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './webview_plume_page.module.css';
import { WebViewPlumePageState } from './webview_plume_page_state';

/** A web page of the insurer, at its own address. */
export default function WebViewPlumePage() {
  const state = useScreenState(WebViewPlumePageState);
  return (
    <main className={css.page}>
      {state.hasAppBar && (
        <WYXAppBarWidget
          title={state.title}
          titleStyle={state.isLight ? undefined : WYXStyles.s18_cFFFFFFFF_bold}
          backgroundImage={false}
          backgroundColor={state.backgroundColor}
        />
      )}
      <WebPage url={state.url} title={state.title} sandbox={state.sandbox} />
    </main>
  );
}

/** Without a network a frame would show the browser's own error page. */
function WebPage({ url, title, sandbox }: { url: string; title: string; sandbox?: string }) {
  const [isReachable, setReachable] = useState(navigator.onLine);
  const [isLoading, setLoading] = useState(true);
  useEffect(() => onReconnect(() => setReachable(true)), []);
  if (!isReachable) return <ProductSearchNoContentPage message="网络连接中断，联网后自动打开" />;
  return (
    <iframe
      src={url}
      title={title}
      sandbox={sandbox}
      className={isLoading ? css.loading : undefined}
      onLoad={() => setLoading(false)}
    />
  );
}
