import type {
  CustomerTargetDto,
  CustomerTargetEarNoDto,
} from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { LandType } from '@/model/workbench/policyTasks/customer/customer_type';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { keyOf } from '@/utils/object_key';
import { CommonLabel } from '@/widgets/controls/common_label';
import { DeleteButton } from '@/widgets/controls/delete_button';
import { blurOnEnter, useFieldText } from '@/widgets/controls/field_text';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import type { RecordFields } from '@/widgets/pickers/record_fields';
import {
  areaField,
  forestFields,
  herdFields,
  plotFields,
  type TargetField,
} from '../../target_fields';
import css from './customer_land_item_widget.module.css';
import { CustomerLandItemWidgetState } from './customer_land_item_widget_state';

interface Props {
  type: LandType;
  farmer: HistoryCustomerQueryRespDto;
}

/** The editor of the farmer's targets of one kind. */
export function CustomerLandItemWidget(props: Props) {
  const state = useScreenState(CustomerLandItemWidgetState, props);
  const { targets } = state;
  const add = <PrimaryButton small text="新增" onPressed={() => state.addTarget()} />;
  if (targets.length === 0) return <div className={css.actions}>{add}</div>;
  return targets.map((target) => (
    <section key={keyOf(target)} className={css.card}>
      <CommonLabel
        title={areaField.title}
        labelType="select"
        hintText="省 / 市 / 区/镇/村"
        value={target.area}
        selectCallback={() => state.chooseArea(target)}
      />
      <Body state={state} target={target} type={props.type} />
      <div className={css.actions}>
        <PrimaryButton small outlined text="删除" onPressed={() => state.deleteTarget(target)} />
        {target === targets.at(-1) && add}
      </div>
    </section>
  ));
}

interface PartProps {
  state: CustomerLandItemWidgetState;
  target: CustomerTargetDto;
}

function Body({ type, ...part }: PartProps & { type: LandType }) {
  const { customerTargetPlantNoDtoList: plots, customerForestTargetDtoList: forest } = part.target;
  if (type === LandType.culture) return <Herd {...part} />;
  if (type === LandType.plant) return <Lines {...part} lines={plots ?? []} fields={plotFields} />;
  return <Lines {...part} lines={forest ?? []} fields={forestFields} />;
}

function Lines<Line extends object>({
  state,
  target,
  lines,
  fields,
}: PartProps & { lines: Line[]; fields: TargetField<Line>[] }) {
  return lines.map((line, index) => (
    <section key={keyOf(line)}>
      <header className={classNames(css.title, css.line)}>
        <h3 className={WYXStyles.s14_cFF333333_bold}>NO.{index + 1}</h3>
        {index === lines.length - 1 && (
          <WYXTextButton text="增加一条" onPressed={() => state.addLine(target)} />
        )}
        <DeleteButton onPressed={() => state.deleteLine(target, line)} />
      </header>
      {fields.map((field) => (
        <CommonLabel
          key={field.title}
          title={field.title}
          required
          {...rowOf(field, state.fieldsOf(line))}
        />
      ))}
    </section>
  ));
}

function Herd({ state, target }: PartProps) {
  const fields = state.fieldsOf(target);
  return herdFields.map((field) => {
    if (field.key === 'earTags') return <EarTags key="earTags" state={state} target={target} />;
    return (
      <CommonLabel
        key={field.title}
        title={field.title}
        required
        {...rowOf(field, fields)}
        suffixWidget={
          field.key === 'quantityNumber' && (
            <button
              type="button"
              className={css.calculator}
              aria-label="按耳标号计算"
              onClick={() => state.calculateInsuredNumber(target)}
            >
              <img src="/images/workbench/icon_calculator.svg" alt="" />
            </button>
          )
        }
      />
    );
  });
}

const rowOf = <R extends object>(
  { key, isNumber, dictionary, code }: TargetField<R>,
  fields: RecordFields<R>,
) => {
  if (dictionary && code) return fields.choice(code, key, dictionary);
  return isNumber ? fields.typedNumber(key) : fields.text(key);
};

function EarTags({ state, target }: PartProps) {
  return (
    <section>
      <header className={css.title}>
        <h3 className={css.required}>耳标号/批次号</h3>
        <WYXTextButton text="增加一条" onPressed={() => state.addRange(target)} />
      </header>
      {target.customerTargetEarNoDtoList?.map((range, index) => (
        <div key={keyOf(range)} className={css.range}>
          <EarTag range={range} end="startEarLab" label={`第${index + 1}行起始号`} />
          <span className={css.dash} />
          <EarTag range={range} end="endEarLab" label={`第${index + 1}行终止号`} />
          <DeleteButton onPressed={() => state.deleteRange(target, range)} />
        </div>
      ))}
    </section>
  );
}

interface EarTagProps {
  range: CustomerTargetEarNoDto;
  end: 'startEarLab' | 'endEarLab';
  label: string;
}

function EarTag({ range, end, label }: EarTagProps) {
  const field = useFieldText<HTMLInputElement>(range[end], (text) => {
    range[end] = text;
  });
  return (
    <input
      {...field}
      aria-label={label}
      placeholder="请输入"
      autoComplete="off"
      enterKeyHint="done"
      onKeyDown={blurOnEnter}
    />
  );
}
