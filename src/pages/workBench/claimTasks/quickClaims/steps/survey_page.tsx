import { useScreenState } from '@/provider/screen_state';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ImageTextTitle } from '@/widgets/controls/image_text_title';
import { SectionCard } from '@/widgets/controls/section_card';
import css from '../../filingCase/filing_case.module.css';
import { PolicyInfoWidget } from '../../filingCase/policy_info_widget';
import { SurveyForm } from '../../widgets/survey_form';
import type { StepProps } from './quick_claim_editor';
import { SurveyPageState } from './survey_page_state';

/** The first step: the policy, the report, and what the survey has found. */
export function SurveyPage({ editor }: StepProps) {
  const state = useScreenState(SurveyPageState, editor);
  return (
    <>
      <PolicyInfoWidget
        policy={editor.policy}
        title={<ImageTextTitle title="保单信息" icon="icon_info" />}
      />
      <Report editor={editor} />
      <SectionCard title="查勘信息" icon="icon_info">
        <SurveyForm form={state.survey} hasFixedDate needsNumbers />
      </SectionCard>
    </>
  );
}

/** What is known from the report. */
function Report({ editor: { report, task } }: StepProps) {
  const rows = {
    投保人名称: report.insuredname,
    承保产品: task.riskcname,
    报案人名称: report.reportorname,
    报案时间: `${report.reportdate ?? ''} ${report.reporthour ?? ''}`,
    出险地点: report.damageaddress,
    灾害事件: report.catastrophename1,
    出险时间: `${report.damagestartdate ?? ''} ${report.damagestarthour ?? ''}`,
    出险原因: report.damagename,
    受损标的: report.lossname,
  };
  return (
    <SectionCard title="报案信息" icon="icon_info">
      <div className={css.rows}>
        {Object.entries(rows).map(([title, value]) => (
          <CommonLabel key={title} title={title} value={value} />
        ))}
      </div>
    </SectionCard>
  );
}
