import type { SaveSumPaidReqDto } from '@/model/workbench/claimTasks/adjustment/save_sum_paid_req_dto';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumUtil } from '@/utils/num_util';
import { SectionCard } from '@/widgets/controls/section_card';
import css from './adjustment_payment_widget.module.css';

/** What an adjustment or a quick claim comes to. Nothing is paid in advance on the phone. */
export function AdjustmentPaymentWidget({ saveSumPaidReqDto: totals }: Props) {
  const paid = totals.sumdutypaid ?? 0;
  const fees = totals.sumnodutyfee ?? 0;
  const all = NumUtil.sum([paid, fees]);
  const cells: [title: string, amount: number][] = [
    ['预付赔款', 0],
    ['预付费用', 0],
    ['预付合计', 0],
    ['本次赔款', paid],
    ['本次费用', fees],
    ['本次赔付合计', all],
    ['总计赔款', paid],
    ['总计费用', fees],
    ['总计赔付', all],
  ];
  return (
    <SectionCard title="支付信息" icon="icon_payment">
      <dl className={css.totals}>
        {cells.map(([title, amount]) => (
          <div key={title}>
            <dt className={WYXStyles.s13_cFF666666}>{title}</dt>
            <dd className={WYXStyles.s14_cFF333333_medium}>{amount.toFixed(2)}元</dd>
          </div>
        ))}
      </dl>
    </SectionCard>
  );
}

interface Props {
  saveSumPaidReqDto: SaveSumPaidReqDto;
}
