import type { PrpTsubsidy } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { useScreenState } from '@/provider/screen_state';
import { keyOf } from '@/utils/object_key';
import { DeleteButton } from '@/widgets/controls/delete_button';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { AddBtn } from './insurance_appli_widget';
import { InsuranceSubsidyPageState } from './insurance_subsidy_page_state';
import { byShare } from './looked_up';
import { PersonInfoSectionHeader } from './person_info_section_header';
import type { StepProps } from './proposal_editor';
import css from './step.module.css';

/** Who pays which part of the premium. */
export function InsuranceSubsidyPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceSubsidyPageState, editor);
  const { subsidies, canEdit } = state;
  return (
    <OVKForm state={state.form}>
      <PersonInfoSectionHeader
        title="补贴信息"
        trailing={canEdit && subsidies.length === 0 && <AddBtn onPressed={state.addSubsidyList} />}
      />
      {subsidies.map((line) => (
        <section key={keyOf(line)} className={css.card}>
          <Subsidy state={state} line={line} />
          {canEdit && (
            <div className={css.actions}>
              {line === subsidies.at(-1) && (
                <WYXTextButton text="增加一条" onPressed={state.addSubsidyList} />
              )}
              <DeleteButton onPressed={() => state.deleteSubsidy(line)} />
            </div>
          )}
        </section>
      ))}
    </OVKForm>
  );
}

function Subsidy({ state, line }: { state: InsuranceSubsidyPageState; line: PrpTsubsidy }) {
  const fields = state.rowsOf(line);
  return (
    <>
      <WYXForm title="补贴类型" required {...fields.payer} />
      <WYXForm
        title="补贴方式"
        required
        labelType="select"
        value={line.subsidytypename}
        selectCallback={() => state.selectMode(line)}
      />
      <WYXForm title="补贴单位" required {...fields.text('subsidydepartment')} />
      {line.subsidytype === byShare && (
        <WYXForm title="补贴比例" required {...fields.number('subsidyrate')} />
      )}
      <WYXForm title="补贴金额" required {...fields.number('subsidypremium')} />
    </>
  );
}
