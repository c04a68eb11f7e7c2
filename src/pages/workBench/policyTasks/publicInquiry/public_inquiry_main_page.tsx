import type { Content } from '@/model/workbench/policyTasks/public_inquiry_list';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumExt } from '@/utils/num_ext';
import { CommonWidget } from '@/widgets/base/common_widget';
import { CommonLabel } from '@/widgets/controls/common_label';
import { FilterButton } from '@/widgets/controls/filter_button';
import { showFilterSheet } from '@/widgets/controls/filter_sheet';
import { ImageButton } from '@/widgets/controls/image_button';
import { ImageTextTitle } from '@/widgets/controls/image_text_title';
import { CardRows, ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { showObjections } from './objections';
import css from './public_inquiry_main_page.module.css';
import { PublicInquiryMainPageState } from './public_inquiry_main_page_state';

/** The proposals whose insured households are put up for public notice. */
export default function PublicInquiryMainPage() {
  const state = useScreenState(PublicInquiryMainPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="公示查询" backgroundImage={false} />
      <header className={css.head}>
        <h2 className={WYXStyles.s15_cFF333333_bold}>公示查询</h2>
        <FilterButton onPressed={() => showFilter(state)} />
      </header>
      <PagedList
        list={state.list}
        draw={(proposal) => <Proposal proposal={proposal} state={state} />}
      />
    </div>
  );
}

function showFilter(state: PublicInquiryMainPageState): void {
  const { fields } = state;
  const draw = () => {
    const [startFrom, startTo] = fields.daysInOrder(
      'startdatestart',
      'startdateend',
      '起保开始时间不能大于起保结束时间！',
    );
    const [endFrom, endTo] = fields.daysInOrder(
      'enddatestart',
      'enddateend',
      '终保开始时间不能大于终保结束时间！',
    );
    return (
      <>
        <CommonLabel title="投保单号码" {...fields.text('proposalno')} />
        <CommonLabel title="投保人代码" {...fields.text('applicode')} />
        <CommonLabel title="投保人名称" {...fields.text('appliname')} />
        <CommonLabel title="被保人代码" {...fields.text('insuredcode')} />
        <CommonLabel title="被保人名称" {...fields.text('insuredname')} />
        <CommonLabel title="起保开始时间" {...startFrom} />
        <CommonLabel title="起保结束时间" {...startTo} />
        <CommonLabel title="终保开始时间" {...endFrom} />
        <CommonLabel title="终保结束时间" {...endTo} />
      </>
    );
  };
  showFilterSheet(state, draw, {
    onReset: () => state.reset(),
    onQuery: () => state.search(),
  });
}

interface Props {
  proposal: Content;
  state: PublicInquiryMainPageState;
}

function Proposal({ proposal, state }: Props) {
  const { insuredname, publicitynumber, publicitydate, publicityenddate, status } = proposal;
  const proposalno = proposal.proposalno ?? '';
  const isStarted = status === '0';
  const action = (icon: string, text: string, onPressed: () => void) => (
    <ImageButton
      image={`/images/common/${icon}.svg`}
      size={NumExt.scale(18)}
      text={text}
      textStyle={WYXStyles.s14_cFF333333}
      onPressed={onPressed}
      className={css.action}
    />
  );
  return (
    <ListCard
      actions={
        <>
          {action('faqigongshi', '发起公示', () => state.publicInquiryHandle(proposal))}
          {isStarted &&
            action('yiyichaxun', '异议查询', () =>
              state.objectionInquiry(proposal, showObjections),
            )}
        </>
      }
    >
      <ImageTextTitle
        icon="claimcheckingpic"
        title="投保单号:"
        trailing={
          <span className={classNames(css.number, WYXStyles.s14_cFF333333)}>
            {CommonWidget.copyWidget(proposalno)}
            {proposalno}
          </span>
        }
      />
      <CardRows>
        <CommonLabel.common_14_666 title="被保险人名称 " value={insuredname} />
        <CommonLabel.common_14_666 title="公示编号 " value={publicitynumber} />
        <CommonLabel.common_14_666 title="公示起期 " value={publicitydate} />
        <CommonLabel.common_14_666 title="公示止期 " value={publicityenddate} />
        <CommonLabel.common_14_666 title="公示结果 " value={isStarted ? '成功' : '未发起'} />
      </CardRows>
    </ListCard>
  );
}
