import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { ScreenState } from '@/provider/screen_state';
import { assign } from '@/utils/assign';
import { askToDelete, freeNumber, hasRoom } from '../widgets/claim_lines';
import type { AdjustmentEditor } from './adjustment_editor';

export class AffectedHouseholdsState extends ScreenState<AdjustmentEditor> {
  get households(): PrplvirturlitemDto[] {
    return this.props.adjustment.prplvirturlitemDtos!;
  }

  add = (position: number): void => {
    const { facts, hasMoreHouseholds } = this.props;
    const { households } = this;
    if (!hasRoom(households, hasMoreHouseholds)) return;
    const serialno = freeNumber(households, households.length + 1);
    const { compensateno, claimno, riskcode } = facts;
    const household = PrplvirturlitemDto.with({ compensateno, claimno, riskcode, serialno });
    households.splice(position + 1, 0, household);
    this.dropPayments();
    this.setState();
  };

  delete = (position: number): void => {
    const { adjustment } = this.props;
    const { serialno } = this.households[position]!;
    askToDelete(this.households, position, () => {
      // Another household may get its number, but not its payment.
      for (const payment of adjustment.summaryPaymentDtoList!) {
        if (payment.household === serialno) payment.household = null;
      }
      const isLeft = this.households.some(({ familyname }) => familyname);
      if (!isLeft) adjustment.prpllossDtoList = [];
      this.dropPayments();
      this.setState();
    });
  };

  /** Those that were made from the households are made again when their step needs them. */
  dropPayments = (): void => {
    const { adjustment } = this.props;
    const { householdPaymentDtoList, mergedPaymentDtoList } = adjustment;
    const dropped = [...(householdPaymentDtoList ?? []), ...(mergedPaymentDtoList ?? [])];
    if (dropped.length > 0) adjustment.formerPaymentDtoList = dropped;
    assign(adjustment, {
      householdPaymentDtoList: [],
      mergedPaymentDtoList: [],
    });
  };
}
