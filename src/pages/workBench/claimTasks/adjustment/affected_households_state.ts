import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { ScreenState } from '@/provider/screen_state';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { askToDelete, freeNumber, hasRoom } from '../widgets/claim_lines';
import type { AdjustmentEditor } from './adjustment_editor';

export class AffectedHouseholdsState extends ScreenState<AdjustmentEditor> {
  get households(): PrplvirturlitemDto[] {
    return this.props.adjustment.prplvirturlitemDtos!;
  }

  /** Asks again whom the policy insures, where that wasn't told. */
  loadPersons = async (): Promise<void> => {
    const insured = await FilingCaseService.queryToClaim(this.props.facts.policyno ?? '');
    const { persons } = this.props;
    persons.splice(0, persons.length, ...(insured.queryToClaimList ?? []));
    this.setState();
  };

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
