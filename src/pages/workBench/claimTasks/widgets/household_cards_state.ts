import { ChipDto } from '@/model/common/chip_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { isLivestock } from '@/model/workbench/claimTasks/risk_class';
import { ScreenState } from '@/provider/screen_state';
import { parseNumber } from '@/utils/json_analytic';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { RecordFields } from '@/widgets/pickers/record_fields';
import type { HouseholdProps } from './household_cards';

/** What the records of a household's loss have in common. */
export type HouseholdLine = Omit<PrplvirturlitemDto, 'toJson' | 'toJsonOf' | 'toQuickJson'>;

const mostDegree = 100;

export class HouseholdCardState extends ScreenState<HouseholdProps> {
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
    const { line, persons, look, unit, onNoPersons } = this.props;
    if (onNoPersons) return void onNoPersons();
    const present = placeOf(line, persons);
    OVKCupertinoPick.dropSingleSelect(
      ({ chipCode }) => {
        const person = persons[Number(chipCode)]!;
        // What was entered about them stays. Nobody enters what is left of their cover.
        if (Number(chipCode) === present) line.residualinsurance = person.residualinsurance;
        else if (look.onPerson) look.onPerson(line, person);
        else line.updateHouseinfo(person);
        this.setState();
      },
      namesOf(persons, unit).map((name, index) => ChipDto.of(String(index), name)),
      { initCode: String(present) },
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

/** What tells apart those who would have the same name: namesakes, and the plots and herds of one person. */
const traitsOf = (
  { identifynumber, areaplotno, areaplotacreage, quantity, batchnumber }: QueryToClaimDto,
  unit: string,
) =>
  [
    identifynumber && `证件尾号${identifynumber.slice(-4)}`,
    areaplotno,
    batchnumber,
    `${areaplotacreage || (quantity ?? 0)}${unit}`,
  ]
    .filter(Boolean)
    .join('，');

/** The persons as they are chosen from. */
function namesOf(persons: QueryToClaimDto[], unit: string): string[] {
  const names = persons.map((person) => nameOf(person));
  const known = new Set<string>();
  const shared = new Set<string>();
  for (const name of names) (known.has(name) ? shared : known).add(name);
  return names.map((name, place) =>
    shared.has(name) ? `${name}（${traitsOf(persons[place]!, unit)}）` : name,
  );
}

/** A household may have several plots under one coverage, and others share its number. */
const isAbout = (line: HouseholdLine, person: QueryToClaimDto) =>
  Boolean(line.familyname) &&
  person.familyno === line.familyno &&
  person.itemkindno === line.itemkindno &&
  (person.identifynumber ?? '') === (line.identifynumber ?? '') &&
  (person.areaplotno ?? '') === (line.landparcelnumber ?? '');

/**
 * Where a line stands among all persons; -1 without one. Only ear tags and size tell apart the herds of one person:
 * where the user has corrected the tags, it stands at the first of that size, never at somebody else.
 */
function placeOf(line: HouseholdLine, persons: QueryToClaimDto[]): number {
  const theirs = persons.filter((person) => isAbout(line, person));
  const hasTags = ({ batchnumber }: QueryToClaimDto) =>
    (batchnumber ?? '') === (line.earlabrange ?? '');
  const ofSize = theirs.filter(({ quantity, areaplotacreage }) =>
    [quantity, parseNumber(areaplotacreage ?? '')].includes(line.insuredobjectnumber),
  );
  const herds = [...ofSize, ...theirs];
  return persons.indexOf(herds.find(hasTags) ?? herds[0]!);
}
