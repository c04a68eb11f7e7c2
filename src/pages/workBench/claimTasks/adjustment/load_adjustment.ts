// Reads everything that a case already has.
import { CommonTools } from '@/controller/event/common_tools';
import { ChipDto } from '@/model/common/chip_dto';
import {
  AdjustmentBasicReqDto,
  type AdjustmentBasicRespDto,
} from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import type { AdjustmentRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import {
  SaveAdjustmentReqDto,
  SaveAdvancePaymentReqDto,
} from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { AppQueryByCompensatenoReq } from '@/model/workbench/claimTasks/app_query_req';
import { HouseholdinfoReqDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_req_dto';
import { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import type { Reading, Unread } from '@/services/api/report_failure';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QueryCompensateListService } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { assign } from '@/utils/assign';
import type { AdjustmentEditor } from './adjustment_editor';
import { forgetPayments, keptPayments } from './send_adjustment';
import { updateAdjustment } from './update_adjustment';

export class AdjustmentLoading {
  /** False when a part couldn't be had, which is empty then; the user has been told. */
  isComplete = true;
  private readonly adjustment = new SaveAdjustmentReqDto();
  private isTaken = true;
  private persons: QueryToClaimDto[] = [];
  private hasMoreHouseholds = false;
  private businessno: string;

  constructor(
    private readonly task: AdjustmentRespDto,
    private readonly unread?: Unread,
  ) {
    this.businessno = task.businessno ?? '';
  }

  /** The number of the calculation sheet; the empty text when there is none yet. */
  private get sheet(): string {
    return this.businessno.startsWith('6') ? this.businessno : '';
  }

  /** Once there is a sheet, the next save writes over its parts. */
  private get reading(): Reading {
    return { unread: this.sheet ? this.unread : undefined };
  }

  async load(canEdit: boolean): Promise<Omit<AdjustmentEditor, 'entries'>> {
    const { adjustment } = this;
    const { flowid, logno, nodetype, claimno } = this.task;
    const loadingFacts = this.loadFacts();
    // The list may be older than the sheet.
    if (!this.sheet) this.businessno = (await loadingFacts).compensateno || this.businessno;
    const [facts] = await Promise.all([
      loadingFacts,
      this.loadPersons(),
      this.loadHouseholds(),
      this.loadLosses(),
      this.loadPayments(),
      this.loadReport(),
      this.loadCalculation(),
    ]);
    const unit = await this.loadUnit(facts);
    assign(adjustment, { flowid, logno, nodetype, claimno: claimno ?? '' });
    // Without a unit they keep their own.
    for (const household of adjustment.prplvirturlitemDtos!)
      household.unit = unit.chipCode || household.unit;
    const editor = {
      canEdit: canEdit && this.isTaken,
      facts,
      adjustment,
      persons: this.persons,
      unit,
      hasMoreHouseholds: this.hasMoreHouseholds,
    };
    updateAdjustment(editor);
    return editor;
  }

  /** Notes whether a part has come. */
  private needs(hasCome: unknown): void {
    this.isComplete &&= Boolean(hasCome);
  }

  private async loadFacts(): Promise<AdjustmentBasicRespDto> {
    await this.takeUp();
    const request = AdjustmentBasicReqDto.fromJson(this.task.toJson());
    request.compensateno = this.sheet;
    const facts = await AdjustmentService.queryAdjustmentBasic(request);
    this.needs(facts.rtnCode);
    if (!facts.publicitystarttime && !facts.publicityendtime) {
      const { policyno } = this.task;
      const request = QueryTheLatestPolicyInfoReqDto.with({ policyno });
      const policy = await FilingCaseService.queryTheLatestPolicyInfo(request);
      this.needs(policy.rtnCode);
      facts.publicitystarttime = policy.queryTheLatestCmainDto?.startdate ?? null;
      facts.publicityendtime = policy.queryTheLatestCmainDto?.enddate ?? null;
    }
    return facts;
  }

  /** A case that somebody else has taken can still be looked at. */
  private async takeUp(): Promise<void> {
    const { task } = this;
    if (task.nodestatus !== TaskStatus.untouched) return;
    const { flowid, logno } = task;
    this.isTaken = await AdjustmentService.takeUpForAdjust(flowid ?? '', String(logno ?? ''));
    if (!this.isTaken) return;
    task.nodestatus = TaskStatus.underWay;
    CommonTools.refreshStream.add(true);
  }

  /** The policy's, or else the first one of its risk. */
  private async loadUnit(facts: AdjustmentBasicRespDto): Promise<ChipDto> {
    const { riskcode, statunitcode, statunitname } = facts;
    if (statunitcode) return ChipDto.of(statunitcode, statunitname ?? '');
    const units = await DataDictionaryType.unitcode.pickSoruceList({ riskCode: riskcode ?? '' });
    return units[0] ?? ChipDto.of('', '');
  }

  private async loadPersons(): Promise<void> {
    const insured = await FilingCaseService.queryToClaim(this.task.policyno ?? '');
    this.needs(insured.rtnCode);
    this.persons = insured.queryToClaimList ?? [];
  }

  private async loadHouseholds(): Promise<void> {
    const { policyno, registno } = this.task;
    const request = HouseholdinfoReqDto.with({ claimNo: policyno, compensateNo: this.businessno });
    // Some are there before the first sheet.
    const reading = { unread: this.unread };
    let reply = await AdjustmentService.queryCompensateHouseholdList(request, reading);
    const isImported = (reply.countExcel ?? 0) > 0;
    if (isImported) {
      reply = await AdjustmentService.queryPrepayHousehold(registno ?? '', this.businessno);
    }
    this.needs(reply.rtnCode);
    const households = reply.prplvirturlitemDtos ?? [];
    if (isImported) for (const household of households) household.policyno = policyno;
    this.hasMoreHouseholds = (reply.totalCount ?? 0) > households.length;
    this.adjustment.prplvirturlitemDtos = households;
  }

  private async loadLosses(): Promise<void> {
    const { adjustment, reading, sheet } = this;
    const [losses, fees] = await Promise.all([
      sheet && AdjustmentService.queryPaidLoss(sheet, reading),
      AdjustmentService.queryPaidFee(this.businessno, reading),
    ]);
    this.needs(losses !== null && fees);
    adjustment.prpllossDtoList = losses || null;
    adjustment.paidFeeDtoList = fees ?? [];
    adjustment.saveAdvancePaymentReqDto = SaveAdvancePaymentReqDto.with({
      prpladvancepaymentDtoList: [],
    });
  }

  private async loadPayments(): Promise<void> {
    const { registno, claimno } = this.task;
    const reply = await AdjustmentService.queryPaymentList(
      registno ?? '',
      this.sheet,
      claimno ?? '',
      this.reading,
    );
    this.needs(reply.rtnCode);
    const { byHand, byHousehold, byPayee } = PaymentMethod;
    const payments = (reply.prplclaimpaymentDtoList ?? []).filter(
      ({ paynature }) => paynature === '1',
    );
    if (payments.length > 0) await forgetPayments(claimno);
    const kept = await keptPayments(claimno);
    const method = kept?.paymententrymethod ?? reply.paymentfunction ?? byHand;
    for (const payment of payments) {
      if (!payment.payway) assign(payment, { payway: '4', paywayname: '银行/转账' });
      if (method === byHand) payment.currency = 'CNY';
    }
    const isImported = method === byHousehold || method === byPayee;
    assign(this.adjustment, {
      paymententrymethod: method,
      paymentchoosetype: method,
      summaryPaymentDtoList: [],
      householdPaymentDtoList: [],
      mergedPaymentDtoList: [],
      otherPaymentDtoList: payments,
    });
    if (kept) this.adjustment.payments = kept.payments;
    else if (isImported) this.adjustment.payments = await this.importedPayments(method);
    else if (method === byHand) this.adjustment.payments = payments;
  }

  private async importedPayments(method: string): Promise<PrplclaimpaymentDto[]> {
    const payments = await AdjustmentService.queryPageInfo(method, this.businessno, this.reading);
    this.needs(payments);
    return (payments ?? []).filter(({ excelflag }) => excelflag === '1');
  }

  private async loadReport(): Promise<void> {
    const { adjustment, businessno, reading, task } = this;
    const report = await AdjustmentService.queryAdjustmentReport(
      task.claimno ?? '',
      businessno,
      reading,
    );
    this.needs(report.rtnCode);
    adjustment.saveAdjustReportExtDto = report.form;
    adjustment.prplltextContexts = report.prplltextContexts || null;
  }

  private async loadCalculation(): Promise<void> {
    const request = AppQueryByCompensatenoReq.with({ compensateno: this.businessno });
    const reply = await QueryCompensateListService.queryCompensateProcessInfo(
      request,
      this.reading,
    );
    this.needs(reply.prplctextContext !== null);
    this.adjustment.calculation = reply.prplctextContext;
  }
}
