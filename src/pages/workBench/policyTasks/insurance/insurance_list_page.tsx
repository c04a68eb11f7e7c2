import type { Content } from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { isDraft } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { useScreenState } from '@/provider/screen_state';
import { NumUtil } from '@/utils/num_util';
import { CommonLabel } from '@/widgets/controls/common_label';
import { FilterButton } from '@/widgets/controls/filter_button';
import { ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { TabPages } from '@/widgets/controls/tab_pages';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { InsuranceListPageState, isOpen, isUnderwriting } from './insurance_list_page_state';

/** The proposals of the user's institution: those that wait for something, and those that are done. */
export default function InsuranceListPage() {
  const state = useScreenState(InsuranceListPageState);
  return (
    <div className="page">
      <WYXAppBarWidget
        title="投保单查询"
        action={<FilterButton onPressed={() => state.showFilter()} />}
      />
      <TabPages
        titles={state.tabs.map(({ chipName }) => chipName ?? '')}
        selected={state.tab}
        onSelected={(tab) => state.select(tab)}
        draw={(tab) => (
          <PagedList
            list={state.lists[tab]}
            beforehand={
              <ProductSearchNoContentPage
                message="请下拉刷新查看最新数据"
                image="/images/common/icon_refresh.svg"
              />
            }
            draw={(proposal) => (
              <InsuranceItemWidget
                proposal={proposal}
                actions={tab === 0 ? state : undefined}
                onTap={() => state.open(proposal)}
              />
            )}
          />
        )}
      />
    </div>
  );
}

interface Props {
  proposal: Content;
  /** What the buttons do; without it there are none. */
  actions?: Pick<InsuranceListPageState, 'delete' | 'submit' | 'withdraw'>;
  onTap: () => void;
}

function InsuranceItemWidget({ proposal, actions, onTap }: Props) {
  const { proposalno, suminsured, riskname, sumamount, sumpremium } = proposal;
  const rows = {
    承保户数: `${(suminsured ?? 0).toFixed(0)}户`,
    承保产品: riskname,
    总保额: `${NumUtil.decimalText(sumamount ?? 0)}元`,
    总保费: NumUtil.decimalText(sumpremium ?? 0),
    总承保数量: `${proposal.statquantity ?? ''}${proposal.statunitname ?? ''}`,
  };
  const button = (text: string, onPressed: () => void, outlined = false) => (
    <PrimaryButton small outlined={outlined} text={text} onPressed={onPressed} />
  );
  return (
    <ListCard
      onTap={onTap}
      actions={
        actions && (
          <>
            {button('删除', () => actions.delete(proposal), true)}
            {isOpen(proposal) && button('提交核保', () => actions.submit(proposal))}
            {isUnderwriting(proposal) && button('撤回', () => actions.withdraw(proposal))}
          </>
        )
      }
    >
      <CommonLabel.common_14_666
        title={isDraft(proposalno) ? '暂存单号' : '投保单号'}
        value={proposalno}
        labelType="copy"
      />
      {Object.entries(rows).map(([title, value]) => (
        <CommonLabel.common_14_666 key={title} title={title} value={value} />
      ))}
    </ListCard>
  );
}
