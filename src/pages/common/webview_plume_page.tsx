import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import styles from './webview_plume_page.module.css';
import { WebViewPlumePageState } from './webview_plume_page_state';

/** A web page of the insurer, at its own address. */
export default function WebViewPlumePage() {
  const state = useScreenState(WebViewPlumePageState);
  return (
    <main className={styles.page}>
      {state.hasAppBar && (
        <WYXAppBarWidget
          title={state.title}
          titleStyle={state.isLight ? undefined : WYXStyles.s18_cFFFFFFFF_bold}
          backgroundImage={false}
          backgroundColor={state.backgroundColor}
        />
      )}
      <iframe src={state.url} title={state.title} sandbox={state.sandbox} />
    </main>
  );
}
