import type { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType as dictionaries } from '@/services/common/data_dictionary_type';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { IconTextAlignment, ImageButton } from '@/widgets/controls/image_button';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { AddressRow } from './address_row';
import css from './insurance_appli_page.module.css';
import { InsuranceAppliPageState } from './insurance_appli_page_state';
import { PersonInfoSectionHeader } from './person_info_section_header';
import type { StepProps } from './proposal_editor';
import { PrpTinsuredInfo } from './prp_tinsured_info';
import type { PersonProps } from './prp_tinsured_info_state';

/** The applicant, the insured and the beneficial owner of a proposal. */
export function InsuranceAppliPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceAppliPageState, editor);
  const { applicant, insured, owner, canEdit } = state;
  return (
    <OVKForm state={state.form}>
      <section className={css.section} aria-label="投保人">
        <PersonInfoSectionHeader
          title="投保人"
          trailing={
            canEdit &&
            applicant.identifytype === '01' && (
              <ImageButton
                image="/images/workbench/icon_scan.svg"
                size={18}
                text="身份证识别"
                textStyle={WYXStyles.s12_cFF31D493}
                alignment={IconTextAlignment.iconRightTextLeft}
                onPressed={state.scanOcr}
              />
            )
          }
        />
        <PrpTinsuredInfo step={state} person={applicant} />
        {applicant.isUnit && <RealControlWidget step={state} person={applicant} />}
      </section>
      <section className={css.section} aria-label="被保人">
        <PersonInfoSectionHeader
          title="被保人"
          trailing={
            canEdit && (
              <WYXTextButton
                text="同步投保人信息"
                textStyle={WYXStyles.s12_cFF31D493}
                onPressed={state.sameToAppli}
              />
            )
          }
        />
        <PrpTinsuredInfo step={state} person={insured} />
        {insured.isUnit && <RealControlWidget step={state} person={insured} />}
      </section>
      {applicant.isUnit && (
        <section className={css.section} aria-label="受益所有人">
          <PersonInfoSectionHeader title="受益所有人" />
          <BeneficiaryWidget step={state} owner={owner} />
        </section>
      )}
    </OVKForm>
  );
}

/** Who controls a unit. */
function RealControlWidget({ step, person }: PersonProps) {
  const { text, date, choice } = step.fieldsOf(person);
  return (
    <>
      <p className={classNames(css.note, WYXStyles.s12_cFFFF6363)}>
        注：该客户满足累计金额20万以上，需填写控股股东或者实际控制人、法定代表人或负责人、被授权人的姓名、证件类型、证件号码、有效期限
      </p>
      <WYXForm
        title="客户类型"
        {...choice('otherpersontype', 'otherpersontypename', dictionaries.identityType_customer)}
      />
      <WYXForm title="客户名称" {...text('otherpersonname')} />
      <WYXForm
        title="证件类型"
        {...choice(
          'otherpersonidentifytype',
          'otherpersonidentifytypename',
          dictionaries.identityType,
        )}
      />
      <WYXForm title="证件号" {...text('otherpersonidentifyno')} />
      <WYXForm
        title="证件有效止期"
        {...date('otherpersonidentifyval', { title: '证件有效止期' })}
      />
    </>
  );
}

interface BeneficiaryProps {
  step: InsuranceAppliPageState;
  owner: PrpTbeneficialowner;
}

function BeneficiaryWidget({ step, owner }: BeneficiaryProps) {
  const { text, date, choice } = step.fieldsOf(owner);
  return (
    <>
      <WYXForm title="客户名称" {...text('name')} />
      <WYXForm
        title="证件类型"
        {...choice('identitytype', 'identifytypename', dictionaries.identityType)}
      />
      <WYXForm title="证件号" {...text('identitynumber')} />
      <WYXForm title="证件有效止期" {...date('identifyvalidperiod', { title: '证件有效止期' })} />
      <WYXForm title="手机号" {...text('phonenumber')} keyboardType="tel" />
      <WYXForm
        title="受益所有人类别"
        {...choice(
          'beneficialownertype',
          'beneficialownertypename',
          dictionaries.beneficialownerType,
        )}
      />
      <AddressRow step={step} resident={owner} />
      <WYXForm title="详细地址" {...text('address')} />
    </>
  );
}
