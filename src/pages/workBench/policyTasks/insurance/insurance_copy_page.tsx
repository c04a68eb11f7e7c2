import type { Content } from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { useScreenState } from '@/provider/screen_state';
import { WYXColors } from '@/theme/global_style';
import { NumUtil } from '@/utils/num_util';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { CommonLabel } from '@/widgets/controls/common_label';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSelectedWidget } from '@/widgets/controls/wyx_selected_widget';
import css from './insurance_copy_page.module.css';
import { InsuranceCopyPageState } from './insurance_copy_page_state';

/** Finds the proposal that a new one starts from. */
export default function InsuranceCopyPage() {
  const state = useScreenState(InsuranceCopyPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="复制投保单" />
      <div className={css.search}>
        <CommonLabel title="投保单号" bottomLine {...state.fields.text('participation')} />
        <CommonLabel
          title="投保人名称"
          bottomLine
          {...state.fields.text('appliName')}
          suffixWidget={
            <PrimaryButton
              small
              outlined
              text="选择农户"
              onPressed={() => state.selectCustomer()}
            />
          }
        />
        <PrimaryButton small text="查询" className={css.query} onPressed={() => state.search()} />
      </div>
      <PagedList
        list={state.list}
        beforehand={<ProductSearchNoContentPage message="暂无数据" />}
        draw={(proposal) => (
          <WYXSelectedWidget
            isSelected={state.chosen === proposal}
            onTap={() => state.choose(proposal)}
          >
            <Proposal proposal={proposal} />
          </WYXSelectedWidget>
        )}
      />
      <BottomBar>
        <PrimaryButton text="开始录单" onPressed={() => state.start()} />
      </BottomBar>
    </div>
  );
}

function Proposal({ proposal }: { proposal: Content }) {
  const { startdate, enddate } = proposal;
  const rows = {
    投保单号: proposal.proposalno,
    承保户次: NumUtil.decimalText(proposal.suminsured ?? 0),
    承保产品: proposal.riskname,
    总保额: NumUtil.decimalText(proposal.sumamount ?? 0),
    总保费: NumUtil.decimalText(proposal.sumpremium ?? 0),
    '总承保数量(亩)': proposal.statquantity,
    保险期间: `${startdate ?? ''}-${enddate ?? ''}`,
  };
  return Object.entries(rows).map(([title, value], index) => (
    <CommonLabel.common_14_333_11
      key={title}
      title={title}
      value={value}
      backgroundColor={index % 2 === 1 ? WYXColors.StripeColor : undefined}
    />
  ));
}
