// The filters of the lists of underwriting tasks and of proposals.
import type { ReactNode } from 'react';
import { ChipDto } from '@/model/common/chip_dto';
import { FilterDialogReq } from '@/model/workbench/policyTasks/filter_dialog_req';
import { QueryUnderwriterLevelReq } from '@/model/workbench/policyTasks/query_underwriter_level';
import { UnderwritingManagementService } from '@/services/workbench/policyTasks/underwriting_management_service';
import { ChangeNotifier } from '@/utils/change_notifier';
import { CommonLabel } from '@/widgets/controls/common_label';
import { showFilterSheet } from '@/widgets/controls/filter_sheet';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { institutionRow } from '@/widgets/pickers/institution_row';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { riskRows } from '@/widgets/pickers/risk_rows';

type Callback = (filter: FilterDialogReq) => void;

/** What an open sheet edits: the list's own filter, or after "重置" a new one. */
class OpenFilter extends ChangeNotifier {
  readonly fields = new RecordFields(
    () => this.filter,
    () => this.notifyListeners(),
  );

  constructor(public filter: FilterDialogReq) {
    super();
  }

  reset(): void {
    this.filter = new FilterDialogReq();
    this.notifyListeners();
  }
}

/**
 * Every change is in the list's filter at once, and counts from its next reload on. `callback` gets
 * the filter when the user asks for the list anew.
 */
export function showListFilter(
  filter: FilterDialogReq,
  callback: Callback,
  draw: (fields: RecordFields<FilterDialogReq>) => ReactNode,
): Promise<void> {
  const open = new OpenFilter(filter);
  return showFilterSheet(open, () => draw(open.fields), {
    onReset: () => open.reset(),
    onQuery: () => callback(open.filter),
  });
}

type Choose = (chosen: ChipDto) => void;

const businessTypes = [
  ChipDto.of('T', '投保单'),
  ChipDto.of('E', '批单'),
  ChipDto.of('T,E', '全部'),
];

async function chooseLevel(choose: Choose, initCode: string): Promise<void> {
  const request = QueryUnderwriterLevelReq.with({ queryFlag: '0' });
  const levels = await UnderwritingManagementService.queryUnderwriterLevel(request);
  if (!levels) return;
  const choices = levels.map(({ nodeNo, nodeName }) => ChipDto.of(nodeNo, nodeName));
  await OVKCupertinoPick.dropSingleSelect(choose, choices, { initCode });
}

/** The filter of the underwriting tasks. */
export const FilterDialog = {
  show(callback: Callback, filter: FilterDialogReq): Promise<void> {
    return showListFilter(filter, callback, (fields) => {
      const { riskClass, risk } = riskRows(fields, 'riskClass', 'risk');
      const chip = (
        key: 'businessType' | 'includeSubordinates',
        open: (choose: Choose, initCode: string) => void,
      ) => {
        const held = fields.held(key);
        return fields.pick(held?.chipName ?? null, (change) =>
          open((chosen) => change({ [key]: chosen }), held?.chipCode ?? ''),
        );
      };
      return (
        <>
          <CommonLabel title="被保险人名称" {...fields.text('insuredName')} />
          <CommonLabel title="业务号" {...fields.text('businessNo')} />
          <CommonLabel title="险种大类" {...riskClass} />
          <CommonLabel title="险种" {...risk} />
          <CommonLabel title="提交时间" {...fields.period('dateFrom', 'dateTo', '——')} />
          <CommonLabel title="归属机构" {...institutionRow(fields, 'institution')} />
          <CommonLabel
            title="业务类型"
            {...chip('businessType', (choose) =>
              OVKCupertinoPick.dropSingleSelect(choose, businessTypes),
            )}
          />
          <CommonLabel title="是否包含下级" {...chip('includeSubordinates', chooseLevel)} />
          <CommonLabel title="保险起期" {...fields.period('startDateFrom', 'startDateTo', '——')} />
          <CommonLabel title="保险止期" {...fields.period('endDateFrom', 'endDateTo', '——')} />
        </>
      );
    });
  },
};
