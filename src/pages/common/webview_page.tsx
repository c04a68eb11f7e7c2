import { useContext, useState } from 'react';
import { RouteContext } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { safeStr } from '@/utils/json_analytic';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { readAddress } from './web_address';
import { OpenInBrowser, WebFrame } from './web_frame';
import css from './webview_page.module.css';

const textStyle = WYXStyles.s12_cFFFFFFFF;

/** A simple browser for the page at "url". */
export function WebViewPage() {
  const { map } = useContext(RouteContext);
  const [loads, setLoads] = useState(1);
  const address = readAddress(safeStr(map.url));
  const title = safeStr(map.title) || '青岚保险';
  return (
    <main className="page">
      <WYXAppBarWidget
        title={title}
        titleStyle={WYXStyles.s18_cFFFFFFFF_bold}
        backgroundImage={false}
        backgroundColor="var(--primary)"
        action={
          <div className={css.actions}>
            <OpenInBrowser address={address} textStyle={textStyle} />
            <WYXTextButton
              text="刷新"
              textStyle={textStyle}
              onPressed={() => setLoads(loads + 1)}
            />
          </div>
        }
      />
      <WebFrame key={loads} address={address} title={title} />
    </main>
  );
}
