import {
  AdjustmentReqDto,
  type AdjustmentRespDto,
  CheckAdjustmentReqDto,
} from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';
import { Alert } from '@/utils/alert';
import { ClaimTasksState } from '../widgets/claim_tasks_state';

type Numbers = Pick<AdjustmentReqDto, 'registno' | 'claimno' | 'policyno'>;

export class AdjustmentListPageState extends ClaimTasksState<AdjustmentRespDto, Numbers> {
  override readonly title = '理算';
  protected override readonly path = '/adjustment_detail/';

  protected override numbersIn(text: string): Numbers {
    const kind = { '4': 'registno', '5': 'claimno' }[text.charAt(0)] ?? 'policyno';
    return { registno: '', claimno: '', policyno: '', [kind]: text };
  }

  protected override async query(
    pageNum: number,
    compeStatus: string,
    numbers: Partial<Numbers>,
  ): Promise<AdjustmentRespDto[] | null> {
    const request = AdjustmentReqDto.with({ ...numbers, pageNum, compeStatus });
    return (await AdjustmentService.queryAdjustmentAllList(request))?.content ?? null;
  }

  protected override async mayEdit(task: AdjustmentRespDto): Promise<boolean> {
    if (!(await AdjustmentService.checkAdjustment(CheckAdjustmentReqDto.ofTask(task))))
      return false;
    const { claimno, registno } = task;
    const isOurs = await AdjustmentService.judgeNewAgriCase(claimno ?? '', registno ?? '');
    if (isOurs === false) Alert('该案件已经在老核心系统进行过查勘立案处理，请在老系统中处理!');
    return isOurs === true;
  }

  protected override takeBack(task: AdjustmentRespDto, usercode: string | null): Promise<boolean> {
    const { claimno, flowid, logno, businessno: compensateno } = task;
    return AdjustmentService.cancelAdjust({ claimno, flowid, logno, compensateno, usercode });
  }
}
