import { ImageTextTitle } from '@/widgets/controls/image_text_title';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { HouseholdCards, type HouseholdLook } from '../widgets/household_cards';
import css from './filing_case.module.css';
import type { FilingCaseDetailPageState } from './filing_case_detail_page_state';
import type { Registration } from './registration';

export interface SectionProps {
  registration: Registration;
  state: FilingCaseDetailPageState;
}

const look: HouseholdLook = {
  marksAll: true,
  capsDegree: true,
  insured: ({ isHerd, props: { line }, fields: { number, text } }) =>
    isHerd ? (
      <>
        <WYXForm
          title="承保数量"
          required
          {...number('insuredobjectnumber', 0)}
          keyboardType="text"
        />
        <WYXForm title="承保耳标" required {...text('earlabrange')} />
        <WYXForm title="耳标号区间" required {...text('earlabe')} />
      </>
    ) : (
      <>
        <WYXForm title="承保面积" required value={String(line.insuredobjectnumber ?? 0)} />
        <WYXForm title="地块编号" required value={line.landparcelnumber} />
      </>
    ),
  contact: ({ props: { line } }) => (
    <>
      <WYXForm title="联系电话" required value={line.contactway} />
      <WYXForm title="一卡通" required value={line.cardnumber} />
    </>
  ),
};

/** How the loss came about, and what each household has lost. */
export const InsuranceInfoWidget = ({ registration, state }: SectionProps) => (
  <>
    <div className={css.card}>
      <ImageTextTitle title="出险摘要" icon="icon_abstract" />
      <p className={css.text}>{registration.summary}</p>
    </div>
    <div className={css.card}>
      <ImageTextTitle title="出险分户信息" icon="icon_hold" />
    </div>
    <HouseholdCards
      look={look}
      lines={registration.households}
      persons={registration.persons}
      onNoPersons={registration.persons.length > 0 ? undefined : state.loadPersons}
      unit={registration.unit.chipName ?? ''}
      riskcode={state.task.riskcode ?? ''}
      canEdit={state.canEdit}
      keepsLast
      onAdd={state.addHousehold}
      onDelete={state.deleteHousehold}
      notice={(hidden) => `剩余${hidden}条信息未展示，请在PC端查看及编辑`}
    />
  </>
);
