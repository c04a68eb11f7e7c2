import { ClauseByRiskCodeReqDto } from '@/model/workbench/policyTasks/proposal/clause_by_risk_code_req_dto';
import { TengageSaveReqDto } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { Alert } from '@/utils/alert';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { StepState } from './proposal_editor';

export class InsuranceSpecialPageState extends StepState {
  readonly fields = this.fieldsOf(this.main);
  /** Whether the agreements of the risk are known. */
  private isLoaded = false;

  override initState(): void {
    this.load();
  }

  get agreements(): TengageSaveReqDto[] {
    return this.proposal.tengageQueryDetailRespDtos ?? [];
  }

  isFixed = ({ fixedflag }: TengageSaveReqDto): boolean => fixedflag === '1';

  refuseChange = (): void => void Alert('该特约为固定特约，不允许修改');

  deleteAgreement(agreement: TengageSaveReqDto): void {
    this.agreements.splice(this.agreements.indexOf(agreement), 1);
    this.setState();
  }

  resetSpecialInfo = (): void => {
    ShowDialogPage.alert(
      '重置后本次录单对特约及附加信息的修改将被撤回。',
      () => {
        this.proposal.tengageQueryDetailRespDtos = this.props.firstAgreements.map(copyOf);
        this.setState();
      },
      { title: '确定要重置吗？' },
    );
  };

  override async check(): Promise<boolean> {
    return (await this.load()) && (await super.check());
  }

  /** Sees to it that the proposal has agreements; false, after a message, without an answer. */
  private async load(): Promise<boolean> {
    const { proposal, props, main } = this;
    if (this.agreements.length === 0 && !this.isLoaded && this.canEdit && main.riskcode) {
      const agreements = await this.getSpecailInfoSource(main.riskcode);
      if (!agreements) return false;
      proposal.tengageQueryDetailRespDtos = agreements;
    }
    this.isLoaded = true;
    if (props.firstAgreements.length === 0) {
      props.firstAgreements.push(...this.agreements.map(copyOf));
    }
    this.setState();
    return true;
  }

  private async getSpecailInfoSource(riskcode: string): Promise<TengageSaveReqDto[] | null> {
    const request = ClauseByRiskCodeReqDto.with({ riskcode });
    const reply = await ProposalService.prpdclauseQueryClauseListByRiskCode(request);
    if (reply?.rtnCode !== '0000') Alert('特约信息获取失败！');
    if (!reply) return null;
    return (reply.clauseBaseDtos ?? []).map(({ clausecode, clausename, context, fixedflag }) =>
      TengageSaveReqDto.with({ clausecode, clausename, clauses: context, riskcode, fixedflag }),
    );
  }
}

const copyOf = (agreement: TengageSaveReqDto) => TengageSaveReqDto.fromJson(agreement.toJson());
