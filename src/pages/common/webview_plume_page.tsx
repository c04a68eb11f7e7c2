import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { OpenInBrowser, WebFrame } from './web_frame';
import { WebViewPlumePageState } from './webview_plume_page_state';

/** A web page of the insurer, at its own address. */
export default function WebViewPlumePage() {
  const state = useScreenState(WebViewPlumePageState);
  const textStyle = state.isLight ? WYXStyles.s12_cFF333333 : WYXStyles.s12_cFFFFFFFF;
  return (
    <main className="page">
      {state.hasAppBar && (
        <WYXAppBarWidget
          title={state.title}
          titleStyle={state.isLight ? undefined : WYXStyles.s18_cFFFFFFFF_bold}
          backgroundImage={false}
          backgroundColor={state.backgroundColor}
          action={<OpenInBrowser address={state.address} textStyle={textStyle} />}
        />
      )}
      <WebFrame
        address={state.address}
        title={state.title}
        frame={state.frame}
        onOpened={state.connect}
      />
    </main>
  );
}
