// What the households of a claim have lost, a card for each plot or herd. Registration, adjustment
// and quick claims show the same cards with options of their own.
import type { ReactNode } from 'react';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { Stepper } from '@/widgets/controls/stepper';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { mostHouseholds } from './claim_lines';
import css from './household_cards.module.css';
import { HouseholdCardState, type HouseholdLine } from './household_cards_state';
import { LineCards, type LineOptions } from './line_cards';

/** What differs between the screens. */
export interface HouseholdLook {
  /** The rows that tell what is insured, after its name. */
  insured: (state: HouseholdCardState) => ReactNode;
  /** The last rows. */
  contact: (state: HouseholdCardState) => ReactNode;
  /** Whether all rows are marked as required, also those that only show something. */
  marksAll?: boolean;
  /** Whether the areas name their unit. */
  namesAreaUnit?: boolean;
  /** Whether a typed loss degree above 100 becomes 100; otherwise the one before stays. */
  capsDegree?: boolean;
  /** What stands for the number of the coverage where a line has none; 0 unless given. */
  numberOfNone?: number;
  /** Runs in place of the line's `updateHouseinfo` when a person was chosen. */
  onPerson?: (line: HouseholdLine, person: QueryToClaimDto) => void;
}

interface SharedProps {
  look: HouseholdLook;
  canEdit: boolean;
  /** Whom the policy insures. */
  persons: QueryToClaimDto[];
  /** Runs in place of the picker while it isn't known whom. */
  onNoPersons?: () => void;
  /** The name of the unit in which losses are counted. */
  unit: string;
  /** The claim's risk; without it each line tells its own. */
  riskcode?: string;
}

export interface HouseholdProps extends SharedProps {
  line: HouseholdLine;
}

interface Props extends SharedProps, LineOptions {
  lines: HouseholdLine[];
  /** What is said of the lines that only the desktop shows. */
  notice: (hidden: number) => string;
}

export const HouseholdCards = ({ lines, notice, keepsLast, onAdd, onDelete, ...shared }: Props) => (
  <>
    <LineCards
      lines={lines.slice(0, mostHouseholds)}
      draw={(line) => <Household line={line} {...shared} />}
      canEdit={shared.canEdit}
      keepsLast={keepsLast}
      onAdd={onAdd}
      onDelete={onDelete}
    />
    {lines.length > mostHouseholds && (
      <p className={css.notice}>{notice(lines.length - mostHouseholds)}</p>
    )}
  </>
);

function Household(props: HouseholdProps) {
  const state = useScreenState(HouseholdCardState, props);
  const { line, look, unit, canEdit } = props;
  const { number } = state.fields;
  const areaUnit = look.namesAreaUnit ? `(${unit})` : '';
  return (
    <OVKForm state={state.form}>
      <WYXForm title="被保人" required {...state.person} />
      <WYXForm title="险别" required={look.marksAll} value={line.kindname} />
      <WYXForm title="标的名称" required={look.marksAll} value={line.itemdetailname} />
      {look.insured(state)}
      {state.isHerd ? (
        <>
          <WYXForm title={`死亡数量(${unit})`} required {...number('deathquantity', 0)} />
          <WYXForm title={`扑杀数量(${unit})`} required {...number('killquantity', 0)} />
        </>
      ) : (
        <>
          <WYXForm title={`受灾面积${areaUnit}`} required {...number('disasterarea', 0)} />
          <WYXForm title={`成灾面积${areaUnit}`} required {...number('affectedarea', 0)} />
          <WYXForm title={`绝产面积${areaUnit}`} required {...number('noproductionarea', 0)} />
        </>
      )}
      <WYXForm title={`赔付数量(${unit})`} required {...number('lossquantity', 0)} />
      <WYXForm title="赔付金额(元)" required {...number('lossamount', 0)} />
      <WYXForm
        title="损失程度(%)"
        required
        value={canEdit ? '' : String(line.lossdegree ?? 0)}
        suffixWidget={
          canEdit && (
            <Stepper
              label="损失程度(%)"
              value={line.lossdegree ?? 0}
              max={100}
              onChanged={state.setDegree}
            />
          )
        }
      />
      <WYXForm
        title="剩余保额"
        required={look.marksAll}
        value={line.residualinsurance?.toString()}
      />
      {look.contact(state)}
    </OVKForm>
  );
}
