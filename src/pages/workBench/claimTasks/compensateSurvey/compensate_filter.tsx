import { ChoiceChip } from '@/widgets/controls/choice_chip';
import { CommonLabel } from '@/widgets/controls/common_label';
import { showFilterSheet } from '@/widgets/controls/filter_sheet';
import css from './compensate_filter.module.css';
import { type CompensateQueryMainPageState, periods } from './compensate_query_main_state';

/** The filter of the claims. What is changed counts from the next load on, however the sheet closes. */
export const showCompensateFilter = (state: CompensateQueryMainPageState): Promise<void> =>
  showFilterSheet(state, () => <Filter state={state} />, {
    query: '确定',
    onReset: () => state.reset(),
    onQuery: () => state.reload(),
  });

function Filter({ state }: { state: CompensateQueryMainPageState }) {
  const { text, daysInOrder } = state.fields;
  const days = daysInOrder('reportdatestart', 'reportdateend', '开始时间不能大于结束时间！');
  return (
    <>
      <CommonLabel title="险种大类" {...state.riskClassRow} />
      <CommonLabel title="险种" {...state.riskRow} />
      <CommonLabel title="保单号" hintText="请输入保单号" {...text('policyno')} />
      <CommonLabel title="报案号" hintText="请输入报案号" {...text('registno')} />
      <CommonLabel title="被保人" hintText="请输入被保险人姓名" {...text('insuredname')} />
      <section className={css.period}>
        <h3>时间</h3>
        <div className={css.periods}>
          {Object.keys(periods).map((name) => (
            <ChoiceChip
              key={name}
              text={name}
              isChosen={name === state.period}
              onTap={() => state.choosePeriod(name as keyof typeof periods)}
            />
          ))}
        </div>
        {state.period === '自定义' && (
          <div className={css.days}>
            {['开始日期', '结束日期'].map((name, index) => (
              <button
                key={name}
                type="button"
                aria-label={name}
                onClick={() => days[index]!.selectCallback()}
              >
                {days[index]!.value || name}
              </button>
            ))}
          </div>
        )}
      </section>
    </>
  );
}
