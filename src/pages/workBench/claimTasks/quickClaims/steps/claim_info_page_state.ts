import { AdjustmentBasicRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import {
  FormPaidLossReqDto,
  PrpllossDto,
} from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import type { ProductKindBaseDto } from '@/model/workbench/policyTasks/product_kind_base_dto';
import { QueryProductKindByRiskCodeReq } from '@/model/workbench/policyTasks/query_product_kind';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QueryProductService } from '@/services/workbench/policyTasks/query_product_service';
import { Alert } from '@/utils/alert';
import { oneAtATime } from '@/utils/one_at_a_time';
import { showLack } from '@/widgets/controls/show_lack';
import { insuredThings, outdatedLosses } from '../../money/dues';
import { askToDelete, hasRoom } from '../../widgets/claim_lines';
import { lackOfLosses } from './lack_of_losses';
import { QuickClaimStepState } from './quick_claim_editor';
import { updateClaim } from './update_claim';

export class ClaimInfoPageState extends QuickClaimStepState {
  coverages: ProductKindBaseDto[] = [];
  private readonly oneAtATime = oneAtATime();

  override initState(): void {
    const { registno, riskcode } = this.task;
    this.quickClaim.prplQuickClaimDto ??= AdjustmentBasicRespDto.with({
      sumclaimlossfee: 0,
      replevyflag: '0',
      replevyflagname: '否',
      lawsuitflag: '0',
      lawsuitflagname: '否',
      registno,
    });
    this.quickClaim.prplQuickClaimDto.riskcode = riskcode;
    this.quickClaim.prplQuickHouseHoldDtos ??= [];
    if (this.households.length === 0) this.insertHousehold(0);
    updateClaim(this.props);
    this.setState();
    if (this.canEdit) this.queryHousehold();
    if (this.losses.length > 0) this.loadCoverages();
  }

  get facts(): AdjustmentBasicRespDto | null {
    return this.quickClaim.prplQuickClaimDto;
  }

  get households(): PrplvirturlitemDto[] {
    return this.quickClaim.prplQuickHouseHoldDtos ?? [];
  }

  get losses(): PrpllossDto[] {
    return this.quickClaim.prplQuickLossDtos ?? [];
  }

  queryHousehold = async (): Promise<void> => {
    const insured = await FilingCaseService.queryToClaim(this.task.policyno ?? '');
    // Without any, the next tap asks again.
    if (insured.queryToClaimList?.length) this.props.persons = insured.queryToClaimList;
    this.setState();
  };

  private async loadCoverages(): Promise<void> {
    const request = QueryProductKindByRiskCodeReq.with({ riskcode: this.task.riskcode });
    this.coverages = await QueryProductService.queryProductKindByRiskCode(request);
    this.setState();
  }

  addHousehold = (position: number): void => {
    if (!hasRoom(this.households)) return;
    this.insertHousehold(position + 1);
    updateClaim(this.props);
    this.setState();
  };

  private insertHousehold(position: number): void {
    const { policyno, registno, riskcode } = this.task;
    const household = PrplvirturlitemDto.with({ policyno, registno, riskcode, serialno: 1 });
    this.households.splice(position, 0, household);
  }

  deleteHousehold = (position: number): void =>
    askToDelete(this.households, position, () => this.setState());

  /** Makes the rows anew from what the households have lost. */
  formLosses = () =>
    this.oneAtATime(async () => {
      this.loadCoverages();
      const formed = await AdjustmentService.formPaidLoss(
        FormPaidLossReqDto.with({
          prplvirturlitemDtoList: this.households,
          paymententrymethod: PaymentMethod.byHand,
        }),
      );
      if (!formed?.length) return;
      this.quickClaim.prplQuickLossDtos = PrpllossDto.keepEntries(formed, this.losses);
      this.quickClaim.lossesOf = insuredThings(this.households);
      this.setState();
    });

  override check(): boolean {
    updateClaim(this.props);
    const lack = lackOfLosses(this.props);
    if (lack) showLack(lack);
    const outdated = !lack && outdatedLosses(this.quickClaim);
    if (outdated) Alert(`${outdated}，请核对`);
    return !lack;
  }
}
