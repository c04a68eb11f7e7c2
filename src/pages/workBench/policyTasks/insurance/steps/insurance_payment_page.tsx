import { Fragment } from 'react';
import type { PrpTplan } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { keyOf } from '@/utils/object_key';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { WYXForm } from '@/widgets/controls/wyx_form';
import css from './insurance_payment_page.module.css';
import { InsurancePaymentPageState } from './insurance_payment_page_state';
import { PersonInfoSectionHeader } from './person_info_section_header';
import type { StepProps } from './proposal_editor';
import step from './step.module.css';
import { StepText } from './step_text';

/** The instalments and the expenses of a proposal. */
export function InsurancePaymentPage({ editor }: StepProps) {
  const state = useScreenState(InsurancePaymentPageState, editor);
  return (
    <OVKForm state={state.form}>
      {state.planGroups.map(([number, lines]) => (
        <section key={number}>
          <PersonInfoSectionHeader
            title="缴费计划"
            trailing={
              <span className={classNames(css.number, WYXStyles.s12_cFFFFFFFF)}>
                期次：{number}
              </span>
            }
          />
          <div className={step.card}>
            <Plan lines={lines} />
          </div>
        </section>
      ))}
      {state.proposal.isSelfPaid && <PaymentWay state={state} />}
      <PersonInfoSectionHeader title="费用信息" />
      <section className={step.card}>
        {state.expenses.map((expense) => (
          <Fragment key={keyOf(expense)}>
            <WYXForm title={`${expense.feetypename}比例(%)`} {...state.rateOf(expense)} />
            <WYXForm title={`${expense.feetypename}金额(元)`} value={expense.fee} />
          </Fragment>
        ))}
      </section>
    </OVKForm>
  );
}

const Plan = ({ lines }: { lines: PrpTplan[] }) => (
  <table className={classNames(css.plan, WYXStyles.s14_cFF333333)}>
    <thead className={WYXStyles.s14_cFF666666}>
      <tr>
        <th>缴费类型</th>
        <th>缴费止期</th>
        <th>应缴金额(元)</th>
      </tr>
    </thead>
    <tbody>
      {lines.map((line) => (
        <tr key={keyOf(line)}>
          <td>{line.payreasonname}</td>
          <td>{line.plandate}</td>
          <td>{line.planfee}</td>
        </tr>
      ))}
    </tbody>
  </table>
);

function PaymentWay({ state }: { state: InsurancePaymentPageState }) {
  const { spcflagname, reason, isCollected } = state.proposal;
  return (
    <section className={step.card}>
      <p className={classNames(css.advice, WYXStyles.s12_cFFF29600)}>自缴保费&gt;0，推荐线上缴费</p>
      <WYXForm
        title="缴费方式"
        required
        labelType="select"
        value={spcflagname}
        selectCallback={state.selectWay}
      />
      {isCollected && (
        <StepText
          title="申请理由"
          required
          text={reason}
          hintText="请输入申请理由"
          enable={state.canEdit}
          onChanged={state.setReason}
        />
      )}
    </section>
  );
}
