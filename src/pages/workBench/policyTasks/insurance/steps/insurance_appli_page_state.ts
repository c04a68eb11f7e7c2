import { underOverlay } from '@/controller/event/loading_event';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { Alert } from '@/utils/alert';
import { photographCard } from '../../customer/photograph_card';
import { applicantOf, insuredOf, personsOf } from '../proposal_persons';
import { StepState } from './proposal_editor';
import {
  copyAsInsured,
  emptyBelongings,
  fillGaps,
  householdOf,
  updatePersons,
} from './update_persons';

export class InsuranceAppliPageState extends StepState {
  // One of each is shown, whatever a proposal has that can only be looked at.
  private readonly nobody = new PrpTinsured();
  private readonly noOwner = new PrpTbeneficialowner();

  get applicant(): PrpTinsured {
    return applicantOf(this.proposal) ?? this.nobody;
  }

  get insured(): PrpTinsured {
    return insuredOf(this.proposal) ?? this.nobody;
  }

  get owner(): PrpTbeneficialowner {
    return this.proposal.tbeneficialownerDtos?.[0] ?? this.noOwner;
  }

  override async initState(): Promise<void> {
    const { proposal, households } = this;
    if (!this.canEdit) return;
    for (const person of personsOf(proposal)) {
      person.insuredname ||= householdOf(person, households)?.customerName ?? null;
    }
    await this.update();
    proposal.hasNewPersons = false;
    if (households.length === 0) await fillGaps(personsOf(proposal));
    this.setState();
  }

  override async check(): Promise<boolean> {
    await this.update();
    return super.check();
  }

  private async update(): Promise<void> {
    await underOverlay(() => updatePersons(this.props));
    this.setState();
  }

  /** Fills in the applicant from a photographed identity card. */
  scanOcr = async (): Promise<void> => {
    const card = await photographCard();
    if (!card) return;
    const { applicant, proposal } = this;
    const isOther = card.idCardNumber && card.idCardNumber !== applicant.identifynumber;
    if (isOther) applicant.forgetCustomer();
    emptyBelongings(proposal, applicant);
    applicant.insuredname = card.name || applicant.insuredname;
    applicant.identifynumber = card.idCardNumber || applicant.identifynumber;
    emptyBelongings(proposal, applicant);
    applicant.idstartdate = card.startDate || applicant.idstartdate;
    applicant.identifyvaatelidperiod = card.endDate || applicant.identifyvaatelidperiod;
    applicant.sexname = card.sex || applicant.sexname;
    await PersonService.readIdentityNumber(applicant);
    this.setState();
  };

  sameToAppli = (): void => {
    const { proposal, insured } = this;
    const others = proposal.tinsuredQueryDetailjRespDtos?.filter((person) => person !== insured);
    proposal.tinsuredQueryDetailjRespDtos = [...(others ?? []), copyAsInsured(this.applicant)];
    this.setState();
    Alert('同步成功');
  };
}
