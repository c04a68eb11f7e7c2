import { useScreenState } from '@/provider/screen_state';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { StepEditor } from '@/widgets/controls/step_editor';
import { swipes } from '@/widgets/controls/swipes';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { InsuranceDetailPageState, type NewProposal, steps } from './insurance_detail_page_state';
import { InsuranceAppliPage } from './steps/insurance_appli_page';
import { InsuranceBaseInfoPage } from './steps/insurance_base_info_page';
import { InsuranceMainRiskPage } from './steps/insurance_main_risk_page';
import { InsurancePaymentPage } from './steps/insurance_payment_page';
import { InsuranceSpecialPage } from './steps/insurance_special_page';
import { InsuranceSubsidyPage } from './steps/insurance_subsidy_page';

const pages = [
  InsuranceBaseInfoPage,
  InsuranceAppliPage,
  InsuranceMainRiskPage,
  InsuranceSubsidyPage,
  InsurancePaymentPage,
  InsuranceSpecialPage,
];

/** The editor of a proposal, which also shows proposals and policies that can't be changed. */
export default function InsuranceDetailPage({ created }: { created?: NewProposal }) {
  const state = useScreenState(InsuranceDetailPageState, created);
  const { editor, step, canEdit } = state;
  const Step = pages[step]!;
  const isEditing = editor && canEdit;
  return (
    <main className="page" {...(editor && !canEdit && swipes((way) => state.goTo(step + way)))}>
      <WYXAppBarWidget
        title={state.title}
        onBack={state.close}
        action={isEditing && <WYXTextButton text="暂存" onPressed={state.saveDraft} />}
      />
      {state.hasFailed && (
        <ProductSearchNoContentPage message="投保信息加载失败" onRetry={state.load} />
      )}
      {editor && (
        <StepEditor
          steps={steps}
          current={step}
          maxStep={editor.proposal.maxStep}
          onStep={state.goTo}
          actions={
            canEdit ? (
              <>
                <PrimaryButton outlined text="更多操作" onPressed={() => state.askForMore()} />
                {step > 0 && (
                  <PrimaryButton outlined text="上一步" onPressed={() => state.goTo(step - 1)} />
                )}
                <PrimaryButton
                  text={step < steps.length - 1 ? '下一步' : '保存'}
                  onPressed={state.next}
                />
              </>
            ) : (
              <>
                <PrimaryButton outlined text="查看影像资料" onPressed={state.openImages} />
                <PrimaryButton outlined text="查看地块" onPressed={state.openMap} />
                <PrimaryButton text="返回" onPressed={state.close} />
              </>
            )
          }
        >
          <Step editor={editor} />
        </StepEditor>
      )}
    </main>
  );
}
