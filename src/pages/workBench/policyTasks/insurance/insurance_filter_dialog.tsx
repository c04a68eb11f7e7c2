import type { FilterDialogReq } from '@/model/workbench/policyTasks/filter_dialog_req';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { CommonLabel } from '@/widgets/controls/common_label';
import { riskRows } from '@/widgets/pickers/risk_rows';
import { showListFilter } from '../underwriting/widget/filter_dialog_widget';

/** The filter of the proposals. */
export const InsuranceFilterDialog = {
  show: (filter: FilterDialogReq, callback: (filter: FilterDialogReq) => void): Promise<void> =>
    showListFilter(filter, callback, (fields) => {
      const { riskClass, risk } = riskRows(fields, 'riskClass', 'risk', { keepsRisk: true });
      return (
        <>
          <CommonLabel title="投保单号/被保人名称" {...fields.text('keyword')} />
          <CommonLabel title="险种大类" {...riskClass} />
          <CommonLabel title="险种" {...risk} />
          <CommonLabel title="投保人名称" {...fields.text('appliName')} />
          <CommonLabel title="状态" {...fields.chip('status', DataDictionaryType.tOperateType)} />
          <CommonLabel title="录单日期" {...fields.period('dateFrom', 'dateTo')} />
        </>
      );
    }),
};
