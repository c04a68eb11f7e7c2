import type { ChipDto } from '@/model/common/chip_dto';

/** What the lists of proposals and of underwriting tasks are narrowed to; each uses a part of it. */
export class FilterDialogReq {
  /** The days on which a proposal was entered or a task submitted, as "2024-03-05". */
  dateFrom: string | null = '';
  dateTo: string | null = '';
  businessNo: string | null = '';
  insuredName: string | null = '';
  appliName: string | null = '';
  riskClass: ChipDto | null = null;
  risk: ChipDto | null = null;
  institution: ChipDto | null = null;
  businessType: ChipDto | null = null;
  includeSubordinates: ChipDto | null = null;
  status: ChipDto | null = null;
  /** A proposal's number or the name of an insured. */
  keyword: string | null = '';
  /** The days on which the insurance begins and ends. */
  startDateFrom: string | null = null;
  startDateTo: string | null = null;
  endDateFrom: string | null = null;
  endDateTo: string | null = null;
}
