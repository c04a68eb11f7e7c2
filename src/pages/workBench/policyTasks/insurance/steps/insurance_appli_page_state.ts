import { underOverlay } from '@/controller/event/loading_event';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { photographCard } from '../../customer/photograph_card';
import { applicantOf, insuredOf } from '../proposal_persons';
import { StepState } from './proposal_editor';
import { fillGaps, nameAfterHousehold, updatePersons } from './update_persons';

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
    if (!proposal.tbeneficialownerDtos?.length) this.forgetOwner();
    if (!applicantOf(proposal)) {
      proposal.tappliQueryDetailjRespDtos = [PrpTinsured.with({ insuredflag: '2' })];
    }
    nameAfterHousehold(this.applicant, households);
    const { insuredname, identifynumber } = this.insured;
    if (!insuredname && !identifynumber) {
      proposal.tinsuredQueryDetailjRespDtos = [this.copyOfApplicant()];
    }
    nameAfterHousehold(this.insured, households);
    await this.update();
    proposal.hasNewPersons = false;
    if (households.length === 0) await fillGaps([this.applicant, this.insured]);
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

  /** The beneficial owner is the applicant's. */
  forgetOwner(): void {
    this.proposal.tbeneficialownerDtos = [new PrpTbeneficialowner()];
  }

  /** Fills in the applicant from a photographed identity card. */
  scanOcr = async (): Promise<void> => {
    const card = await photographCard();
    if (!card) return;
    const { applicant } = this;
    const isOther = card.idCardNumber && card.idCardNumber !== applicant.identifynumber;
    if (isOther) applicant.forgetCustomer();
    applicant.insuredname = card.name || applicant.insuredname;
    applicant.identifynumber = card.idCardNumber || applicant.identifynumber;
    applicant.idstartdate = card.startDate || applicant.idstartdate;
    applicant.identifyvaatelidperiod = card.endDate || applicant.identifyvaatelidperiod;
    applicant.sexname = card.sex || applicant.sexname;
    await PersonService.readIdentityNumber(applicant);
    this.setState();
  };

  sameToAppli = (): void => {
    const { proposal, insured } = this;
    const others = proposal.tinsuredQueryDetailjRespDtos?.filter((person) => person !== insured);
    proposal.tinsuredQueryDetailjRespDtos = [...(others ?? []), this.copyOfApplicant()];
    this.setState();
    Alert('同步成功');
  };

  private copyOfApplicant(): PrpTinsured {
    const { isUnknownFarmer } = this.applicant;
    const copy = PrpTinsured.fromJson({ ...this.applicant.toJson(), insuredflag: '1' });
    return assign(copy, { isUnknownFarmer });
  }
}
