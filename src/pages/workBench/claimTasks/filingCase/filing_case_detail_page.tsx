import { useScreenState } from '@/provider/screen_state';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { SectionTabs } from '@/widgets/controls/section_tabs';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { DetailHeaderWidget } from './detail_header_widget';
import { EstimatedLossInfoWidget } from './estimated_loss_info_widget';
import { FilingCaseDetailPageState } from './filing_case_detail_page_state';
import { InsuranceInfoWidget } from './insurance_info_widget';
import { PolicyInfoWidget } from './policy_info_widget';

/** The registration of a reported loss as a claim. */
export default function FilingCaseDetailPage() {
  const state = useScreenState(FilingCaseDetailPageState);
  const { registration, task } = state;
  return (
    <main className="page">
      <WYXAppBarWidget title="立案" backgroundImage={false} />
      {state.hasFailed && (
        <ProductSearchNoContentPage message="立案信息加载失败" onRetry={state.load} />
      )}
      {registration && (
        <>
          <SectionTabs
            header={<DetailHeaderWidget registno={task.registno} nodetype={task.nodetype} />}
            sections={{
              保单信息: <PolicyInfoWidget policy={registration.policy} />,
              出险信息: <InsuranceInfoWidget registration={registration} state={state} />,
              估损信息: <EstimatedLossInfoWidget registration={registration} state={state} />,
            }}
          />
          <BottomBar>
            {state.canEdit ? (
              <>
                <PrimaryButton outlined text="暂存" onPressed={state.saveDraft} />
                <PrimaryButton text="生成立案" onPressed={state.file} />
              </>
            ) : (
              <PrimaryButton text="查看汇总信息" onPressed={state.viewSummary} />
            )}
          </BottomBar>
        </>
      )}
    </main>
  );
}
