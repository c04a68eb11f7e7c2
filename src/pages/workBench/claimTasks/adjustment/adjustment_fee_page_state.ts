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
import { askToDelete, freeNumber } from '../widgets/claim_lines';
import { AdjustmentStepState } from './adjustment_editor';

export class AdjustmentFeePageState extends AdjustmentStepState {
  coverages: ProductKindBaseDto[] = [];
  /** Those who only look see the rows that were saved. */
  private hasLosses = !this.canEdit;

  /** One part that can't be had doesn't keep the others away. */
  override initState(): void {
    this.loadCoverages();
    if (this.canEdit) this.formLosses();
    this.nameFees();
  }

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

  private async loadCoverages(): Promise<void> {
    const request = QueryProductKindByRiskCodeReq.with({ riskcode: this.basic.riskcode });
    this.coverages = await QueryProductService.queryProductKindByRiskCode(request);
    this.setState();
  }

  /** Brings the rows up to date with what the households have lost. */
  private async formLosses(): Promise<void> {
    const { compensateno, claimno, paymententrymethod, riskcode } = this.basic;
    const formed = await AdjustmentService.formPaidLoss(
      FormPaidLossReqDto.with({
        compensateno,
        claimno,
        paymententrymethod,
        prplvirturlitemDtoList: this.adjustment.prplvirturlitemDtos,
      }),
    );
    if (!formed) return;
    this.hasLosses = true;
    if (formed.length > 0) {
      const rows = PrpllossDto.keepEntries(formed, this.losses);
      for (const row of rows) row.riskcode = riskcode;
      this.adjustment.prpllossDtoList = rows;
    }
    this.setState();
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
  override async check(): Promise<boolean> {
    if (!this.hasLosses) {
      await this.formLosses();
      return false;
    }
    this.adjustment.updateTotals();
    return true;
  }
}
