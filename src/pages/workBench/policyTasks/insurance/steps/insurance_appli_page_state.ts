import { underOverlay } from '@/controller/event/loading_event';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { Alert } from '@/utils/alert';
import { photographCard } from '../../customer/photograph_card';
import { applicantOf, insuredOf } from '../proposal_persons';
import { StepState } from './proposal_editor';

export class InsuranceAppliPageState extends StepState {
  // One of each is shown, whatever the proposal has; a new one belongs to it once it is filled in.
  applicant = applicantOf(this.proposal) ?? PrpTinsured.with({ insuredflag: '2' });
  insured = insuredOf(this.proposal) ?? PrpTinsured.with({ insuredflag: '1' });
  readonly owner = this.proposal.tbeneficialownerDtos?.[0] ?? new PrpTbeneficialowner();

  override async initState(): Promise<void> {
    const { proposal, applicant, owner, households } = this;
    if (!this.canEdit) return;
    if (!proposal.tbeneficialownerDtos?.length) proposal.tbeneficialownerDtos = [owner];
    if (applicantOf(proposal)) await this.askAgain();
    else {
      await this.takeFarmer(households[0], [applicant]);
      proposal.tappliQueryDetailjRespDtos = [applicant];
    }
    if (!insuredOf(proposal)) {
      this.insured = this.copyOfApplicant();
      proposal.tinsuredQueryDetailjRespDtos = [this.insured];
    }
    this.setState();
  }

  override async check(): Promise<boolean> {
    await this.askAgain();
    return super.check();
  }

  /** Makes up for a farmer register that couldn't be asked when the persons were made. */
  private async askAgain(): Promise<void> {
    const { unknownFarmer: farmer } = this.props;
    if (!farmer) return;
    const isFarmer = ({ identifynumber, insuredtype }: PrpTinsured) =>
      identifynumber === farmer.identifyNumber && insuredtype === farmer.customerType;
    await this.takeFarmer(farmer, [this.applicant, this.insured].filter(isFarmer));
    this.setState();
  }

  /** Fills in what is known of a household, where nothing has been entered. */
  private async takeFarmer(
    household: CustomerListRespDto | undefined,
    persons: PrpTinsured[],
  ): Promise<void> {
    const farmer = new PrpTinsured();
    const isKnown = await underOverlay(() => PersonService.initPrp(farmer, household));
    this.props.unknownFarmer = isKnown ? null : (household ?? null);
    for (const person of persons) fillGaps(person, farmer);
  }

  /** Fills in the applicant from a photographed identity card. */
  scanOcr = async (): Promise<void> => {
    const card = await photographCard();
    if (!card) return;
    const { applicant } = this;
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
    this.insured = this.copyOfApplicant();
    proposal.tinsuredQueryDetailjRespDtos = [...(others ?? []), this.insured];
    this.setState();
    Alert('同步成功');
  };

  private copyOfApplicant(): PrpTinsured {
    return PrpTinsured.fromJson({ ...this.applicant.toJson(), insuredflag: '1' });
  }
}

function fillGaps(person: PrpTinsured, farmer: PrpTinsured): void {
  const gaps = Object.entries(farmer).filter(([field]) => !person[field as keyof PrpTinsured]);
  Object.assign(person, Object.fromEntries(gaps));
}
