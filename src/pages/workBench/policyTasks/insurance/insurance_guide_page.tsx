import type { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import { useScreenState } from '@/provider/screen_state';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ListCard } from '@/widgets/controls/list_card';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSelectedWidget } from '@/widgets/controls/wyx_selected_widget';
import css from './insurance_guide_page.module.css';
import { InsuranceGuidePageState } from './insurance_guide_page_state';

/** Settles what a proposal insures and whom, before the editor opens. */
export default function InsuranceGuidePage() {
  const state = useScreenState(InsuranceGuidePageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="投保单制作" />
      {state.hasFailed && (
        <ProductSearchNoContentPage message="投保信息加载失败" onRetry={state.load} />
      )}
      {state.proposalSaveReq && (
        <>
          <Choices {...state.rows} />
          <div className={css.coverages}>
            {state.shownKindList.map((kind) => (
              <WYXSelectedWidget
                key={`${kind.kindcode}-${kind.itemcode}`}
                isSelected={state.isSelected(kind)}
                onTap={() => state.onSelect(kind)}
              >
                <Coverage kind={kind} />
              </WYXSelectedWidget>
            ))}
            {state.riskKindList?.length === 0 && (
              <ProductSearchNoContentPage
                message={state.isKindListMissing ? '条款信息加载失败' : '暂无条款信息'}
                onRetry={state.getRiskItem}
              />
            )}
          </div>
          <BottomBar>
            <PrimaryButton text="开始录单" onPressed={state.onConfirm} />
          </BottomBar>
        </>
      )}
    </div>
  );
}

const Choices = ({
  riskClass,
  risk,
  area,
  households,
  start,
  end,
}: InsuranceGuidePageState['rows']) => (
  <ListCard className={css.choices}>
    <CommonLabel title="险别大类" required bottomLine {...riskClass} />
    <CommonLabel title="险种" required bottomLine {...risk} />
    <CommonLabel title="行政区划" required bottomLine {...area} />
    <CommonLabel title="分户信息" bottomLine {...households} />
    <CommonLabel title="保险起期" bottomLine {...start} />
    <CommonLabel title="保险止期" {...end} />
  </ListCard>
);

function Coverage({ kind }: { kind: PrpTitemkindMain }) {
  const rows = {
    险别: kind.calculateflag === '1' ? '主险' : '附加险',
    条款代码: kind.kindcode,
    条款名称: kind.kindname,
    标的名称: `${kind.itemcode ?? ''}-${kind.itemdetailname ?? ''}`,
    保额: kind.unitamount || '0',
    费率: kind.rate || '0',
  };
  return Object.entries(rows).map(([title, value]) => (
    <CommonLabel.common_14_666 key={title} title={title} value={value} />
  ));
}
