import type { HTMLAttributes } from 'react';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { blurOnEnter, useFieldText } from '@/widgets/controls/field_text';
import css from './report_form.module.css';
import { ReportFormState } from './report_form_state';
import { catastropheIn, type ReportFacts, type ReportValues } from './report_text';

export interface ReportFormProps {
  facts: ReportFacts;
  /** Changed in place. */
  values: ReportValues;
  riskcode: string | null;
  canEdit: boolean;
  /** What was hit: plants are asked for their growth, animals for their age. */
  kind: 'plants' | 'animals' | null;
  /** Gets the insured quantity as it is typed. Without it, it only stands there. */
  onQuantity?: (text: string) => void;
  /** Asks for the day of the damage. Without it, that only stands there. */
  onDamageDate?: () => void;
}

/** The adjustment report with fields and choices in its sentences. */
export function ReportForm(props: ReportFormProps) {
  const { text, count, choice } = useScreenState(ReportFormState, props);
  const { facts, kind, canEdit, onQuantity, onDamageDate } = props;
  const { unitcode, insuranceStatus, differentInsurance, fullInsurance, doubleInsurance } =
    DataDictionaryType;
  return (
    <div className={classNames(css.report, WYXStyles.s14_cFF333333)}>
      <h3>一、被保险人概括</h3>
      <p>
        被保险人{facts.insuredname} ，投保{facts.riskcodename}险种，保险数量
        <Field
          name="保险数量"
          value={facts.statquantity?.toString() ?? ''}
          canEdit={canEdit && onQuantity !== undefined}
          inputMode="numeric"
          onChanged={onQuantity}
        />
        <Choice name="保险单位" {...choice('insuranceUnit', unitcode)} />
        保险期限<span className={css.inline}>{facts.insurestartdate}</span>至
        <span className={css.inline}>{facts.insureenddate}。</span>
      </p>

      <h3>二、事故经过及原因调查</h3>
      <p>
        <Choice
          name="事故时间"
          value={facts.damagestartdate || '请选择'}
          canEdit={canEdit && onDamageDate !== undefined}
          selectCallback={onDamageDate}
          after="，"
        />
        因{facts.damagename}
        {catastropheIn(facts)}造成标的物受损，造成保险标的
        <Choice
          name="标的物状态"
          {...choice('insuranceStatus', insuranceStatus)}
          after={kind && '。'}
        />
        {kind === 'plants' && (
          <>
            （种植险：出险时标的生长时期为
            <Field name="生长时期" {...text('growthPhase')} />
            时期）。
          </>
        )}
        {kind === 'animals' && (
          <>
            （养殖险：出险标的畜龄为
            <Field name="畜龄" {...text('animalAge')} after="，" />
            尸重/尸长为
            <Field name="尸重/尸长" {...text('bodyWeight')} after="）" />
          </>
        )}
      </p>

      <h3>三、认定责任</h3>
      <p>出险原因为 {facts.damagename},属于保险责任。</p>

      <h3>四、足额投保</h3>
      <p>
        投保数量
        <Field name="投保数量" {...count('insuranceCount')} after="，" />
        实际可保数量
        <Field name="实际可保数量" {...count('actualCount')} after="，" />
        <Choice name="区分保险标的" {...choice('differentInsurance', differentInsurance)} />
        区分保险标的，属于
        <Choice name="足额投保" {...choice('fullInsurance', fullInsurance)} />
        投保。
      </p>

      <h3>五、是否存在重复投保及向第三者追偿前景</h3>
      <p>
        被保险人
        <Choice name="重复投保" {...choice('doubleInsurance', doubleInsurance)} />
        重复投保，
        <Choice name="追偿前景" value={props.values.thridPartyRecoveryName} canEdit={false} />
        向第三者追偿前景。（第三者为
        <Field name="第三者" {...text('thridParty')} after="，" />
        因
        <Field name="第三者责任" {...text('thridPartyDuty')} />
        产生责任造成保险标的损失）
      </p>
    </div>
  );
}

interface InlineProps {
  /** Isn't shown: the sentence says what is asked. */
  name: string;
  value: string | null;
  canEdit: boolean;
  /** The punctuation that follows, which mustn't begin the next line. */
  after?: string | null;
}

interface FieldProps extends InlineProps {
  inputMode?: HTMLAttributes<HTMLElement>['inputMode'];
  onChanged?: (text: string) => void;
}

function Field({ name, value, canEdit, after, inputMode, onChanged }: FieldProps) {
  const { ref, onChange } = useFieldText<HTMLInputElement>(value, onChanged);
  return (
    <span className={css.inline}>
      <input
        ref={ref}
        aria-label={name}
        disabled={!canEdit}
        placeholder={canEdit ? '请输入' : undefined}
        inputMode={inputMode}
        autoComplete="off"
        enterKeyHint="done"
        onChange={onChange}
        onKeyDown={blurOnEnter}
      />
      {after}
    </span>
  );
}

const Choice = ({
  name,
  value,
  canEdit,
  after,
  selectCallback,
}: InlineProps & { selectCallback?: () => void }) => (
  <span className={css.inline}>
    <button
      type="button"
      aria-label={`${name} ${value ?? ''}`}
      disabled={!canEdit}
      onClick={selectCallback}
    >
      {value}
      <img src="/images/common/icon_under_arrow.svg" alt="" />
    </button>
    {after}
  </span>
);
