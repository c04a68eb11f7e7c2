import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { ScreenState } from '@/provider/screen_state';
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
    this.setState();
  };

  delete = (position: number): void => {
    const { adjustment } = this.props;
    askToDelete(this.households, position, () => {
      const isLeft = this.households.some(({ familyname }) => familyname);
      if (!isLeft) adjustment.prpllossDtoList = [];
      this.setState();
    });
  };
}
