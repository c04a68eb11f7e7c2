import { ChipDto } from '@/model/common/chip_dto';
import { PrpTexpense, type PrpTplan } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { InsuranceService } from '@/services/workbench/policyTasks/insurance_service';
import { QueryProductService } from '@/services/workbench/policyTasks/query_product_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { paymentWayOf } from '../load_proposal';
import { reasonProblem } from '../proposal_problems';
import { StepState } from './proposal_editor';

const ways = [ChipDto.of('1', '正常缴费（推荐）'), ChipDto.of('2', '自缴保费代收、统收（需申请）')];

export class InsurancePaymentPageState extends StepState {
  /** The kinds of expenses whose rate can be changed here. */
  private readonly open = new Set(this.canEdit ? ['6'] : []);

  override initState(): void {
    const { proposal } = this;
    if (!proposal.texpenseQueryDetailRespDtos?.length) {
      proposal.texpenseQueryDetailRespDtos = usualExpenses();
    }
    for (const expense of this.expenses) expense.feerate ||= '0';
    InsuranceService.calculateFeeInfo(proposal);
    proposal.spcflag ||= '1';
    // A copy comes without it.
    proposal.spcflagname ||= paymentWayOf(proposal.spcflag);
    this.setState();
    if (this.canEdit) this.queryPerformance();
  }

  /** The instalments by their number. */
  get planGroups(): [number: string, lines: PrpTplan[]][] {
    const groups = new Map<string, PrpTplan[]>();
    for (const line of this.proposal.tplanQueryDetailRespDtos ?? []) {
      const number = String(line.payno ?? '');
      groups.set(number, [...(groups.get(number) ?? []), line]);
    }
    return [...groups];
  }

  get expenses(): PrpTexpense[] {
    return this.proposal.texpenseQueryDetailRespDtos ?? [];
  }

  selectWay = (): Promise<void> =>
    OVKCupertinoPick.dropSingleSelect(
      ({ chipCode: spcflag, chipName: spcflagname }) => {
        assign(this.proposal, { spcflag, spcflagname });
        this.setState();
      },
      ways,
      { initCode: this.proposal.spcflag },
    );

  setReason = (reason: string): void => {
    this.proposal.reason = reason;
  };

  rateOf(expense: PrpTexpense) {
    const compute = () => {
      InsuranceService.calculateFeeInfo(this.proposal);
      this.setState();
    };
    return {
      ...this.fieldsOf(expense).typedNumber('feerate', compute),
      enableEdit: this.open.has(expense.feetype ?? ''),
      onEditingComplete: () => {
        expense.feerate ||= '0';
        compute();
      },
    };
  }

  override async check(): Promise<boolean> {
    if (!(await super.check())) return false;
    const problem = reasonProblem(this.proposal);
    if (problem) Alert(problem);
    return !problem;
  }

  private async queryPerformance(): Promise<void> {
    const switches = { '2': 'SaleSupport', '4': 'PerformanceEnter' };
    const answers = Object.entries(switches).map(async ([feetype, codetype]) => {
      const request = { codetype, codecode: '1' };
      // Without an answer it stays closed.
      const isOpen = await QueryProductService.queryPrpdCode(request).catch(() => false);
      if (isOpen) this.open.add(feetype);
    });
    await Promise.all(answers);
    this.setState();
  }
}

const usualExpenses = () =>
  [
    ['6', '手续费/经纪费'],
    ['4', '绩效'],
    ['2', '其他销售类支持'],
  ].map(([feetype, feetypename]) => PrpTexpense.with({ feetype, feetypename }));
