import type { TengageSaveReqDto } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { keyOf } from '@/utils/object_key';
import { DeleteButton } from '@/widgets/controls/delete_button';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import css from './insurance_special_page.module.css';
import { InsuranceSpecialPageState } from './insurance_special_page_state';
import { PersonInfoSectionHeader } from './person_info_section_header';
import type { StepProps } from './proposal_editor';
import step from './step.module.css';
import { StepText } from './step_text';

/** The special agreements of a proposal. */
export function InsuranceSpecialPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceSpecialPageState, editor);
  return (
    <OVKForm state={state.form}>
      <PersonInfoSectionHeader
        title="特约信息"
        trailing={state.canEdit && <WYXTextButton text="重置" onPressed={state.resetSpecialInfo} />}
      />
      {state.agreements.map((agreement, index) => (
        <section
          key={keyOf(agreement)}
          className={classNames(step.card, state.canEdit && step.tall)}
          onClickCapture={state.isFixed(agreement) ? state.refuseChange : undefined}
        >
          <Agreement state={state} agreement={agreement} number={index + 1} />
        </section>
      ))}
      <PersonInfoSectionHeader title="其他信息" />
      <section className={step.card}>
        <Others state={state} />
      </section>
    </OVKForm>
  );
}

interface AgreementProps {
  state: InsuranceSpecialPageState;
  agreement: TengageSaveReqDto;
  number: number;
}

function Agreement({ state, agreement, number }: AgreementProps) {
  const { text } = state.fieldsOf(agreement);
  const canChange = state.canEdit && !state.isFixed(agreement);
  const { value, onChanged } = text('clauses');
  return (
    <>
      <header className={css.title}>
        <h3 className={WYXStyles.s14_cFF333333_bold}>NO.{number}</h3>
        {canChange && <DeleteButton onPressed={() => state.deleteAgreement(agreement)} />}
      </header>
      <WYXForm title="代码" value={agreement.clausecode} />
      <WYXForm title="名称" {...text('clausename')} enableEdit={canChange} />
      <StepText
        title="自定义信息"
        hintText="请输入特约信息"
        text={value}
        enable={canChange}
        onChanged={onChanged}
      />
    </>
  );
}

function Others({ state }: { state: InsuranceSpecialPageState }) {
  const { main, canEdit } = state;
  const { text, choice } = state.fields;
  const { value, onChanged } = text('remark');
  return (
    <>
      <WYXForm title="司法管辖" {...text('judicalscope')} />
      <WYXForm
        title="合同争议解决方式"
        {...choice('arguesolution', 'arguesolutionname', DataDictionaryType.arguesolution)}
      />
      {main.isArbitrated && (
        <WYXForm
          title="仲裁机构"
          {...choice('arbitboardname', 'arbitboardcname', DataDictionaryType.arbitraryBoard)}
        />
      )}
      <WYXForm title="核保人" value={main.underwritename} />
      <WYXForm title="联共保标志" value={main.coinsflagname} />
      <StepText
        title="备注"
        hintText="请输入内容"
        text={value}
        enable={canEdit}
        onChanged={onChanged}
      />
    </>
  );
}
