import { ChipDto } from '@/model/common/chip_dto';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { CommonLabel } from '@/widgets/controls/common_label';
import { FilterButton } from '@/widgets/controls/filter_button';
import { showFilterSheet } from '@/widgets/controls/filter_sheet';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXUnderlineTabIndicator } from '@/widgets/controls/wyx_underline_tab_indicator';
import { institutionRow } from '@/widgets/pickers/institution_row';
import { WYXRadioTile } from '@/widgets/pickers/wyx_radio_tile';
import { NotesVertificationItemPage } from './notes_verification_item_page';
import css from './notes_verification_main.module.css';
import { NotesVerificationMainPageState } from './notes_verification_main_state';

const tabs = ['未发送', '已发送'];

/** Sends policyholders a code by text message, with which they confirm their proposal. */
export default function NotesVerificationMainPage() {
  const state = useScreenState(NotesVerificationMainPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="短信验证" backgroundImage={false} />
      <div className={css.head}>
        <div role="tablist" className={classNames(WYXUnderlineTabIndicator, css.tabs)}>
          {tabs.map((title, tab) => (
            <button
              key={title}
              type="button"
              role="tab"
              aria-selected={tab === state.tab}
              onClick={() => state.showTab(tab)}
            >
              {title}
            </button>
          ))}
        </div>
        <FilterButton onPressed={() => showFilter(state)} />
      </div>
      <NotesVertificationItemPage
        // Each look at a tab loads it anew.
        key={state.tab}
        filter={state.filter}
        sendflag={String(state.tab)}
        selected={state.selected}
      />
      <footer className={css.foot}>
        <div role="radiogroup" aria-labelledby="households" className={css.households}>
          <span id="households">是否同时发送至分户</span>
          <WYXRadioTile
            value="1"
            groupValue={state.checkflag}
            onChanged={state.setCheckflag}
            title="是"
          />
          <WYXRadioTile
            value="0"
            groupValue={state.checkflag}
            onChanged={state.setCheckflag}
            title="否"
          />
        </div>
        <PrimaryButton text="发送短信" onPressed={() => state.sendMessage()} />
      </footer>
    </div>
  );
}

const verified = [ChipDto.of('', '全部'), ChipDto.of('1', '是'), ChipDto.of('0', '否')];

function showFilter(state: NotesVerificationMainPageState): void {
  const { fields } = state;
  const draw = () => {
    const [from, to] = fields.daysInOrder(
      'startdatebegin',
      'startdateend',
      '开始时间不能大于结束时间！',
    );
    const isVerified = fields.oneOf(['sendstatus', 'sendstatusname'], async () => verified);
    return (
      <>
        <CommonLabel title="投保单号码" {...fields.text('proposalno')} />
        <CommonLabel title="投保人名称" {...fields.text('appliname')} />
        <CommonLabel title="归属机构" {...institutionRow(fields, ['comcode', 'comname'])} />
        <CommonLabel title="起保开始时间" {...from} />
        <CommonLabel title="起保结束时间" {...to} />
        <CommonLabel title="是否已验证" {...isVerified} />
      </>
    );
  };
  showFilterSheet(state, draw, {
    onReset: (close) => {
      state.reset();
      close();
    },
    onQuery: () => state.search(),
  });
}
