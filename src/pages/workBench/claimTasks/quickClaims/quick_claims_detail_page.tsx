import type { ComponentProps } from 'react';
import { useScreenState } from '@/provider/screen_state';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { StepEditor } from '@/widgets/controls/step_editor';
import { swipes } from '@/widgets/controls/swipes';
import { TechActionCard } from '@/widgets/controls/tech_action_card';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './quick_claims_detail_page.module.css';
import { QuickClaimsDetailPageState, steps } from './quick_claims_detail_page_state';
import { ClaimInfoPage } from './steps/claim_info_page';
import { ClaimReportPage } from './steps/claim_report_page';
import { PaymentPage } from './steps/payment_page';
import { SurveyPage } from './steps/survey_page';

const pages = [SurveyPage, ClaimInfoPage, PaymentPage, ClaimReportPage];

/** A button at the foot, which shows where it was touched. */
const Action = (button: ComponentProps<typeof PrimaryButton>) => (
  <TechActionCard animType="ripple">
    <PrimaryButton {...button} />
  </TechActionCard>
);

/** The wizard that settles a small loss, or shows how it was settled. */
export default function QuickClaimsDetailPage() {
  const state = useScreenState(QuickClaimsDetailPageState);
  const { editor, step, canEdit } = state;
  const Step = pages[step]!;
  return (
    <main className="page" {...(editor && !canEdit && swipes((way) => state.goTo(step + way)))}>
      <WYXAppBarWidget title="小额快赔" />
      {state.failure && <ProductSearchNoContentPage message={state.failure} onRetry={state.load} />}
      {editor && (
        <StepEditor
          steps={steps}
          current={step}
          onStep={state.tapStep}
          actions={
            <>
              <Action outlined text="影像资料" onPressed={state.openImages} />
              {canEdit && (
                <>
                  <Action outlined text="暂存" onPressed={state.saveDraft} />
                  {step > 0 && (
                    <Action outlined text="上一步" onPressed={() => state.goTo(step - 1)} />
                  )}
                  <Action
                    text={step < steps.length - 1 ? '下一步' : '保存'}
                    onPressed={state.next}
                  />
                </>
              )}
            </>
          }
        >
          <div className={css.step}>
            <Step editor={editor} />
          </div>
        </StepEditor>
      )}
    </main>
  );
}
