import type { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { classNames } from '@/theme/class_names';
import { keyOf } from '@/utils/object_key';
import { DeleteButton } from '@/widgets/controls/delete_button';
import { NumberWidget } from '@/widgets/controls/number_widget';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { AddBtn } from './insurance_appli_widget';
import { InsuranceMainRiskPageState } from './insurance_main_risk_page_state';
import { PersonInfoSectionHeader } from './person_info_section_header';
import type { StepProps } from './proposal_editor';
import css from './step.module.css';

/** The coverages of a proposal and its premium. */
export function InsuranceMainRiskPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceMainRiskPageState, editor);
  const { totals, mainLines, additionalLines, canAdd, canEdit } = state;
  return (
    <OVKForm state={state.form}>
      <PersonInfoSectionHeader title="主险信息" />
      {mainLines.map((line, index) => (
        <section key={keyOf(line)} className={css.card}>
          <Coverage state={state} line={line} number={index + 1} />
        </section>
      ))}
      <PersonInfoSectionHeader
        title="附加险信息"
        icon="icon_additional"
        trailing={canAdd && <AddBtn onPressed={state.addRiskItem} />}
      />
      {additionalLines.map((line, index) => (
        <section key={keyOf(line)} className={css.card}>
          <Coverage state={state} line={line} number={index + 1} isAdditional />
          {canAdd && (
            <div className={css.actions}>
              {line === additionalLines.at(-1) && (
                <WYXTextButton text="增加一条" onPressed={state.addAnother} />
              )}
              <DeleteButton onPressed={() => state.deleteRiskItem(line)} />
            </div>
          )}
        </section>
      ))}
      <PersonInfoSectionHeader
        title="保费计算"
        trailing={canEdit && <PrimaryButton small text="计算" onPressed={state.calculatePremium} />}
      />
      <section className={classNames(css.card, canEdit && css.tall)}>
        <WYXForm title="总保险金额(元)" value={String(totals.sumamount)} />
        <WYXForm title="总保险费(元)" value={String(totals.sumpremium)} />
      </section>
    </OVKForm>
  );
}

interface CoverageProps {
  state: InsuranceMainRiskPageState;
  line: PrpTitemkindMain;
  number: number;
  isAdditional?: boolean;
}

function Coverage({ state, line, number, isAdditional }: CoverageProps) {
  const fields = state.rowsOf(line);
  const { templatecode } = state.main;
  const chosen = state.isGreenhouse ? 'common' : 'select';
  return (
    <NumberWidget number={number}>
      <div className={css.numbered}>
        <WYXForm
          title="险别"
          required
          value={line.kindname}
          labelType={isAdditional ? chosen : 'common'}
          selectCallback={() => state.selectKind(line)}
        />
        <WYXForm
          title="标的"
          required
          value={line.itemdetailname}
          labelType={chosen}
          selectCallback={() => state.selectRiskItem(line)}
        />
        {templatecode === TemplateCode.herds && (
          <WYXForm
            title="养殖方式"
            required
            {...fields.choice('coverstyle', 'coverstylename', DataDictionaryType.coverStyle, {
              riskCode: state.main.riskcode ?? '',
            })}
          />
        )}
        {templatecode === TemplateCode.forest && (
          <WYXForm
            title="林业用途"
            required
            {...fields.choice('forestuse', 'forestusename', DataDictionaryType.forestUse)}
          />
        )}
        <WYXForm title="地址序号" required value={line.addressno?.toString()} />
        <WYXForm title="投保数量" required value={line.quantity} />
        <WYXForm title="单位保险金额" required {...fields.number('unitamount')} />
        <WYXForm title="费率(%)" required {...fields.number('rate')} />
        <WYXForm
          title="短期费率方式"
          required
          labelType="select"
          value={line.shortrateflagname}
          selectCallback={() => state.selectShortRateMethod(line)}
        />
        <WYXForm title="短期费率(%)" required value={line.shortrate?.toString()} />
        <WYXForm title="免赔约定" {...fields.text('clauseTxt')} />
      </div>
    </NumberWidget>
  );
}
