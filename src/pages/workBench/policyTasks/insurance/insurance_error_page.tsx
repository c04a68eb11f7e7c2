import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { WYXStyles } from '@/theme/wyx_styles';
import { ListCard } from '@/widgets/controls/list_card';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './insurance_error_page.module.css';

/** What the gateway found wrong with the insured of a proposal. */
const InsuranceErrorPage = ({ messages }: { messages: string[] }) => (
  <div className="page">
    <WYXAppBarWidget title="错误信息" backgroundImage={false} />
    <div className={css.messages}>
      {messages.map((message, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the messages never change
        <ListCard key={index} className={WYXStyles.s14_cFF333333}>
          {message}
        </ListCard>
      ))}
    </div>
  </div>
);

export const openErrors = (messages: string[]) =>
  RouterUtil.push(new ScreenRoute('', () => <InsuranceErrorPage messages={messages} />));
