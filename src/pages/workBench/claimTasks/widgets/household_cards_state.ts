import { ChipDto } from '@/model/common/chip_dto';
import type { HouseholdinfoDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_resp_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { isLivestock } from '@/model/workbench/claimTasks/risk_class';
import { ScreenState } from '@/provider/screen_state';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { RecordFields } from '@/widgets/pickers/record_fields';
import type { HouseholdProps } from './household_cards';

/** What the records of a household's loss have in common, and the place, which some lack. */
export type HouseholdLine = Omit<
  PrplvirturlitemDto,
  Exclude<keyof PrplvirturlitemDto, keyof HouseholdinfoDto> | 'toJson' | 'toJsonOf'
> &
  Partial<Pick<PrplvirturlitemDto, 'riskcode' | 'areaname'>>;

const mostDegree = 100;

export class HouseholdState extends ScreenState<HouseholdProps> {
  readonly form = new OVKFormState(this.props.canEdit);
  readonly fields = new RecordFields<HouseholdLine>(
    () => this.props.line,
    () => this.setState(),
  );

  get isHerd(): boolean {
    return isLivestock(this.props.riskcode ?? this.props.line.riskcode);
  }

  get person() {
    const { line, look } = this.props;
    const name = line.familyname && nameOf(line, look.numberOfNone);
    return this.fields.pick(name, () => this.choosePerson());
  }

  private choosePerson(): void {
    const { line, persons, look, onNoPersons } = this.props;
    if (onNoPersons) return void onNoPersons();
    OVKCupertinoPick.dropSingleSelect(
      ({ chipCode }) => {
        const person = persons[Number(chipCode)]!;
        if (look.onPerson) look.onPerson(line, person);
        else line.updateHouseinfo(person);
        this.setState();
      },
      persons.map((person, index) => ChipDto.of(String(index), nameOf(person))),
      { initCode: String(persons.findIndex((person) => isAbout(line, person))) },
    );
  }

  setDegree = (degree: number): void => {
    const { line, look } = this.props;
    if (degree <= mostDegree) line.lossdegree = Math.max(0, degree);
    else if (look.capsDegree) line.lossdegree = mostDegree;
    this.setState();
  };
}

const nameOf = (
  { familyname, kindname, itemdetailname, itemkindno }: HouseholdLine | QueryToClaimDto,
  numberOfNone = 0,
) =>
  [familyname, kindname, itemdetailname, (itemkindno ?? numberOfNone).toFixed(0)]
    .map((part) => part ?? '')
    .join('-');

/** A household may have several plots under one coverage, and others share its number. */
const isAbout = (line: HouseholdLine, person: QueryToClaimDto) =>
  person.familyno === line.familyno &&
  person.itemkindno === line.itemkindno &&
  (person.identifynumber ?? '') === (line.identifynumber ?? '') &&
  (person.areaplotno ?? '') === (line.landparcelnumber ?? '');
