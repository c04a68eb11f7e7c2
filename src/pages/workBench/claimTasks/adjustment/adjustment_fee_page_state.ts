import { PaidFeeDto } from '@/model/workbench/claimTasks/adjustment/paid_fee_dto';
import {
  FormPaidLossReqDto,
  PrpllossDto,
} from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import type { ProductKindBaseDto } from '@/model/workbench/policyTasks/product_kind_base_dto';
import { QueryProductKindByRiskCodeReq } from '@/model/workbench/policyTasks/query_product_kind';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { fillName } from '@/services/common/fill_name';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';
import { QueryProductService } from '@/services/workbench/policyTasks/query_product_service';
import { Alert } from '@/utils/alert';
import { outdatedLosses } from '../money/dues';
import { askToDelete, freeNumber } from '../widgets/claim_lines';
import { AdjustmentStepState } from './adjustment_editor';

export class AdjustmentFeePageState extends AdjustmentStepState {
  coverages: ProductKindBaseDto[] = [];
  /** Those who only look see the rows that were saved. */
  private hasLosses = !this.canEdit;

  /** Whether something of it couldn't be had. */
  hasFailed = false;

  override initState(): void {
    this.load();
    this.nameFees();
  }

  /** Asks for what hasn't come yet. One part that can't be had doesn't keep the others away. */
  load = async (): Promise<void> => {
    this.hasFailed = false;
    this.setState();
    const parts = [this.loadCoverages(), this.formLosses()];
    const haveCome = await Promise.all(parts.map((part) => part.catch(() => false)));
    this.hasFailed = haveCome.includes(false);
    this.setState();
  };

  private async nameFees(): Promise<void> {
    const { currency, payobjectcode } = DataDictionaryType;
    const names = this.fees.flatMap((fee) => [
      fillName(fee, 'paycurrency', 'paycurrencyname', currency),
      fillName(fee, 'payobjectcode', 'payobjectcodename', payobjectcode),
    ]);
    await Promise.all(names);
    this.setState();
  }

  get losses(): PrpllossDto[] {
    return this.adjustment.prpllossDtoList ?? [];
  }

  get fees(): PaidFeeDto[] {
    return this.adjustment.paidFeeDtoList!;
  }

  private get basic() {
    return this.adjustment.saveAdjustBasicReqDto!;
  }

  private async loadCoverages(): Promise<boolean> {
    if (this.coverages.length > 0) return true;
    const request = QueryProductKindByRiskCodeReq.with({ riskcode: this.basic.riskcode });
    this.coverages = await QueryProductService.queryProductKindByRiskCode(request);
    this.setState();
    return this.coverages.length > 0;
  }

  /** Brings the rows up to date with what the households have lost. */
  private async formLosses(): Promise<boolean> {
    if (this.hasLosses) return true;
    const { adjustment } = this;
    const { compensateno, claimno, paymententrymethod, riskcode } = this.basic;
    const formed = await AdjustmentService.formPaidLoss(
      FormPaidLossReqDto.with({
        compensateno,
        claimno,
        paymententrymethod,
        prplvirturlitemDtoList: adjustment.prplvirturlitemDtos,
      }),
    );
    if (!formed) return false;
    // The households may have changed since.
    if (this.hasLosses || !this.mounted) return true;
    this.hasLosses = true;
    if (formed.length > 0) {
      adjustment.prpllossDtoList = PrpllossDto.keepEntries(formed, this.losses);
      for (const row of this.losses) row.riskcode = riskcode;
    }
    this.tellOutdated(false);
    this.setState();
    return true;
  }

  private tellOutdated(isEntered = true): void {
    const outdated = this.canEdit && outdatedLosses(this.adjustment, isEntered);
    if (outdated) Alert(`${outdated}，请核对`);
  }

  addFee = (position: number): void => {
    const { registno, policyno, compensateno: businessno, riskcode } = this.basic;
    const fee = PaidFeeDto.with({
      chargereport: 0,
      currency: 'CNY',
      registno,
      policyno,
      businessno,
      riskcode,
      nodetype: this.adjustment.nodetype,
      exchrate: 1,
      paynature: '2',
      paynaturename: '费用',
      chargerate: '0',
      chargeamount: 0,
      sumrealpay: 0,
      serialno: freeNumber(this.fees, 1),
    });
    this.fees.splice(position + 1, 0, fee);
    this.setState();
  };

  deleteFee = (position: number): void => askToDelete(this.fees, position, () => this.setState());

  /** Rows that couldn't be had are asked for again, and shown before anything is done with them. */
  override async check(isDraft = false): Promise<boolean> {
    if (!this.hasLosses) {
      await this.load();
      return false;
    }
    // What was forgotten keeps nobody from going on.
    if (!isDraft) this.tellOutdated();
    return true;
  }
}
