import type { ReactNode } from 'react';
import type { QueryTheLatestCmainDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumUtil } from '@/utils/num_util';
import { CommonLabel } from '@/widgets/controls/common_label';
import css from './filing_case.module.css';

interface Props {
  policy: QueryTheLatestCmainDto;
  /** An `ImageTextTitle`. */
  title?: ReactNode;
}

const textOf = (value: number | null) => String(value ?? 0);

/** The policy that a loss was reported for. */
export const PolicyInfoWidget = ({ policy, title }: Props) => (
  <div className={css.card}>
    {title}
    <div className={css.rows}>
      <CommonLabel title="险种" value={policy.riskcodename} />
      <CommonLabel title="保单号" value={policy.policyno} valueStyle={WYXStyles.s13_cFF31D493} />
      <CommonLabel title="承保机构" value={policy.comName} />
      <CommonLabel title="共保方式" value={policy.coinsflagname} />
      <CommonLabel title="共保比例" value={textOf(policy.coinsrate)} />
      <CommonLabel title="被保险人" value={policy.insuredname} />
      <CommonLabel title="保险期间" value={`${policy.startdate ?? ''}-${policy.enddate ?? ''}`} />
      <CommonLabel title="参保户次" value={textOf(policy.suminsured)} />
      <CommonLabel title="承保数量" value={textOf(policy.statquantity)} />
      <CommonLabel title="总保额" value={textOf(policy.sumamount)} />
      <CommonLabel title="已赔付次数" value={textOf(policy.historypaytime)} />
      <CommonLabel title="已赔付金额" value={NumUtil.decimalText(policy.historysumpay ?? 0)} />
    </div>
  </div>
);
