import { NumUtil } from '@/utils/num_util';
import { JsonRecord, number, strict } from '../../../json_record';
import type { PaidFeeDto } from './paid_fee_dto';
import type { PrpllossDto } from './prplloss_dto';

/** What a calculation sheet comes to. */
export class SaveSumPaidReqDto extends JsonRecord({
  sumprefee: strict(number),
  sumpaid: strict(number),
  /** What the fees of this sheet come to, without the part that counts as compensation. */
  sumnodutyfee: strict(number),
  sumthispaid: strict(number),
  /** The compensation of this sheet. */
  sumdutypaid: strict(number),
  sumprepaid: strict(number),
}) {
  /** A sheet without rows. */
  static zero(): SaveSumPaidReqDto {
    return SaveSumPaidReqDto.with({
      sumprefee: 0,
      sumpaid: 0,
      sumnodutyfee: 0,
      sumthispaid: 0,
      sumdutypaid: 0,
      sumprepaid: 0,
    });
  }

  /** Sums up all rows and all fees; what was paid in advance stays. */
  sumUp(losses: PrpllossDto[], fees: PaidFeeDto[]): void {
    this.sumdutypaid = NumUtil.sum(losses.map(({ sumrealpay }) => sumrealpay));
    this.sumnodutyfee = NumUtil.sum(
      fees.flatMap(({ chargeamount, sumrealpay }) => [chargeamount, -(sumrealpay ?? 0)]),
    );
  }
}
