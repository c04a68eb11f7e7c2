import { ChipDto } from '@/model/common/chip_dto';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { CommonLabel } from '@/widgets/controls/common_label';
import { showFilterSheet } from '@/widgets/controls/filter_sheet';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { institutionRow } from '@/widgets/pickers/institution_row';
import { riskRows } from '@/widgets/pickers/risk_rows';
import { WYXRadioTile } from '@/widgets/pickers/wyx_radio_tile';
import css from './claim_checking_filter.module.css';
import type { ClaimCheckingMainNewPageState } from './claim_checking_main_new_state';

/** The filter of the approvers' tasks. What is changed stays in it until the user queries. */
export function showClaimCheckingFilter(state: ClaimCheckingMainNewPageState): Promise<void> {
  state.showFilter();
  return showFilterSheet(state, () => <Filter state={state} />, {
    onReset: () => state.reset(),
    onQuery: () => state.query(),
  });
}

const orders = { 正叙: '1', 倒叙: '0' };

function Filter({ state }: { state: ClaimCheckingMainNewPageState }) {
  const { fields, filter } = state;
  const { riskClass, risk } = riskRows(fields, 'riskClass', 'risk', {
    noClass: '请先选择险种大类',
  });
  const [from, to] = fields.daysInOrder('startDate', 'endDate', '开始时间不能大于结束时间！');
  const level = fields.pick(filter.level?.chipName ?? null, (change) =>
    CupertinoPick.dropAuditLevelSingleSelect(({ nodeNo, nodeName }) =>
      change({ level: ChipDto.of(nodeNo ?? '', nodeName ?? '') }),
    ),
  );
  return (
    <>
      <CommonLabel title="业务号" {...fields.text('businessNo')} />
      <CommonLabel title="保单号" {...fields.text('policyNo')} />
      <CommonLabel title="险种大类" {...riskClass} />
      <CommonLabel title="险种" {...risk} />
      <CommonLabel title="提交开始时间" {...from} />
      <CommonLabel title="提交结束时间" {...to} />
      <CommonLabel
        title="审核类型"
        {...fields.chip('businessType', DataDictionaryType.claimType)}
      />
      <CommonLabel title="审核等级" {...level} />
      <CommonLabel title="案件归属机构" {...institutionRow(fields, 'institution')} />
      <CommonLabel
        title="提交时间"
        suffixWidget={
          <div className={css.orders}>
            {Object.entries(orders).map(([title, order]) => (
              <WYXRadioTile
                key={order}
                title={title}
                value={order}
                groupValue={filter.orderType}
                onChanged={(value) => state.sort(value)}
              />
            ))}
          </div>
        }
      />
    </>
  );
}
