import {
  type ClaimSwflogDto,
  ClaimSwflogReqDto,
} from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { ClaimTasksState } from '../widgets/claim_tasks_state';

type Numbers = Pick<ClaimSwflogReqDto, 'businessno' | 'policyno'>;

export class FilingCasePageState extends ClaimTasksState<ClaimSwflogDto, Numbers> {
  override readonly title = '立案';
  protected override readonly path = '/filing_case_detail/';

  protected override numbersIn(text: string): Numbers {
    const isPolicy = text.startsWith('2');
    return { businessno: isPolicy ? '' : text, policyno: isPolicy ? text : '' };
  }

  protected override async query(
    pageNum: number,
    claimstatus: string,
    numbers: Partial<Numbers>,
  ): Promise<ClaimSwflogDto[] | null> {
    const request = ClaimSwflogReqDto.with({ ...numbers, pageNum, claimstatus });
    const found = await FilingCaseService.queryClaimList(request);
    return found && (found.content ?? []);
  }

  protected override mayEdit({ registno }: ClaimSwflogDto): Promise<boolean> {
    return QuickClaimService.checkQuickClaimExist(registno ?? '');
  }

  protected override takeBack(task: ClaimSwflogDto, usercode: string | null): Promise<boolean> {
    const { businessno: claimno, flowid, logno, registno } = task;
    return FilingCaseService.cancelClaim({ claimno, flowid, logno, registno, usercode });
  }
}
