import { RouterUtil } from '@/controller/router/router_util';
import { ChipDto } from '@/model/common/chip_dto';
import { JsonRecord, text } from '@/model/json_record';
import {
  AbandonMissionReq,
  ClaimCheckReq,
  ClaimQueryLevelInfoReq,
  QueryPersonListReq,
  SaveApprovalInfoReq,
  SaveClaimHandleInfoReq,
  type SaveClaimHandleInfoResp,
  SaveModificationReq,
  SaveSubmitReq,
} from '@/model/workbench/claimTasks/claim_checking/approval';
import {
  ClaimCheckingReq,
  Content,
} from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { ClaimCheckingService } from '@/services/workbench/claimTasks/claim_checking_service';
import { UnderwritingManagementService } from '@/services/workbench/policyTasks/underwriting_management_service';
import { Alert } from '@/utils/alert';
import { parseNumber } from '@/utils/json_analytic';
import { oneAtATime } from '@/utils/one_at_a_time';
import { untilAnswered } from '@/utils/until_answered';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { showLack } from '@/widgets/controls/show_lack';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { type FindRegistNo, taskBodies } from './task_body';

/** What the user has entered about a task, and what was sent with it. */
class DecisionEntries extends JsonRecord({ phrase: text, opinion: text, decision: text }) {}

/** How the list of tasks calls those that a decision has led there; one that is given up waits again. */
const endings: Record<string, string> = {
  审核通过: '14',
  提交上级: '13',
  下发修改: '12',
  放弃任务: '11',
};

export class ClaimCheckingDetailPageState extends ScreenState {
  readonly task = Content.fromJson(this.route.map);
  readonly Body = taskBodies[this.task.businesstype ?? ''];
  /** Whether there is something left to decide. */
  readonly isDecidable = !['0', '4'].includes(this.task.nodestatus ?? '');
  phrase = '';
  opinion = '';
  /** The one that was sent last. */
  decision = '';
  /** The report's number; until it is found, the business number stands in for it. */
  private registNo = this.task.businessno ?? '';
  private findRegistNo: FindRegistNo = async () => this.registNo;
  private isTaken = false;
  private readonly oneAtATime = oneAtATime();
  private readonly entries = new UnsavedEntries(
    DecisionEntries,
    `claimChecking${this.task.flowid}_${this.task.logno}`,
  );

  override initState(): void {
    if (this.isDecidable) {
      this.take();
      this.entries.open(this).then(() => this.setState());
    }
    this.queryRelatedTransactionRisk();
  }

  override dispose(): void {
    this.entries.close();
  }

  /** Makes the task the user's own. Where that is refused, so is the action that needs it. */
  private async take(): Promise<void> {
    this.isTaken ||= await ClaimCheckingService.seize(this.checkReq());
  }

  private async queryRelatedTransactionRisk(): Promise<void> {
    const warning = await UnderwritingManagementService.queryRelatedTransactionRisk(
      this.task.businessno ?? '',
    );
    if (warning && this.mounted) {
      ShowDialogPage.showCommonDialog(warning, () => {}, { showOnlyConfirm: true });
    }
  }

  registNoCallback = (find: FindRegistNo): void => {
    this.findRegistNo = untilAnswered(async () => {
      const found = await find();
      this.registNo = found ?? this.registNo;
      return found;
    });
    this.findRegistNo();
  };

  readonly links = {
    影像资料: () => RouterUtil.navigateWithMap('/imageDataPage/', { businessno: this.registNo }),
    流程图: () => RouterUtil.navigateWithMap('/flowChartPage/', { registNo: this.registNo }),
    理赔情况记录: () =>
      RouterUtil.navigateWithMap('/claimRecordsPage/', { nodeType: '', registNo: this.registNo }),
    历次审批意见: () =>
      RouterUtil.navigateWithMap('/previousApprovalOpinionsPage/', {
        businessNo: this.task.businessno,
      }),
  };

  chooseApprovalPhrases = (): void => {
    OVKPickerDataService.pickSingleData(({ chipName }) => {
      this.phrase = chipName ?? '';
      this.opinion = this.phrase;
      this.setState();
    }, DataDictionaryType.hpNotionCode);
  };

  pass = () =>
    this.decide(async () => {
      const pass = passes[this.task.businesstype ?? ''];
      if (!pass) return Alert('暂不支持此类型的审核，请到PC端处理');
      const isReopening = this.task.businesstype === 'R';
      const registNo = isReopening ? undefined : await this.findRegistNo();
      if (registNo === null || !(await pass.check(this.checkReq()))) return;
      const request = isReopening
        ? { ...this.route.map, nodeType: 'verir', recaseApprovalInfo: this.opinion }
        : { ...this.route.map, nodeType: 'veric', handleText: this.opinion, registNo };
      const reply = await this.send('审核通过', () => pass.save(request));
      if (reply?.rtnCode === '0000') this.succeed('审核通过');
      else Alert(reply?.rtnMsg || '该节点已完成,请核实或稍后再试！');
    });

  submitUpper = () =>
    this.decide(async () => {
      const registNo = await this.findRegistNo();
      if (registNo === null) return;
      const reply = await ClaimCheckingService.cliamQueryLevelInfo(
        ClaimQueryLevelInfoReq.fromJson(this.route.map),
      );
      const levels = reply?.rtnCode === '0000' ? reply.levelInfoQueryList : null;
      if (!levels?.length) return Alert('暂无上级节点');
      const level = await choose(levels, ({ nodeNo, nodeName }) => [nodeNo, nodeName].join('--'));
      if (!level) return;
      const nodeNoNew = parseNumber(level.nodeNo ?? '');
      if (!Number.isInteger(nodeNoNew)) return Alert('提交上级失败');
      const request = SaveSubmitReq.fromJson({
        ...this.route.map,
        handleText: this.opinion,
        registNo,
        nodeType: upperNodeTypes[this.task.businesstype ?? ''] ?? 'veric',
        nodeNoNew,
      });
      await this.finish('提交上级', () => ClaimCheckingService.saveSubmit(request));
    });

  sendDown = () =>
    this.decide(async () => {
      const { map } = this.route;
      const reply = await ClaimCheckingService.queryPersonList(
        QueryPersonListReq.fromJson({ ...map, handleText: this.opinion }),
      );
      const nodes = reply?.rtnCode === '0000' ? reply.list : null;
      if (!nodes?.length) return Alert('暂无下级节点');
      const node = await choose(
        nodes,
        ({ nodename, operatorname }) =>
          (nodename ?? '') + (operatorname ? `(${operatorname})` : ''),
      );
      if (!node) return;
      const request = SaveModificationReq.fromJson({
        ...map,
        handleText: this.opinion,
        nodeType: 'veric',
        nodeNo: node.nodeno ?? 0,
        operateCode: node.operatorcode,
        operateName: node.operatorname,
      });
      await this.finish('下发修改', () => ClaimCheckingService.saveModification(request));
    });

  abandon = () =>
    this.act(async () => {
      const request = AbandonMissionReq.fromJson(this.route.map);
      // Without an answer it may be anybody's.
      this.isTaken = false;
      await this.finish('放弃任务', () => ClaimCheckingService.abandonMission(request));
    });

  applyForReassignment = () =>
    this.oneAtATime(async () => {
      const registNo = await this.findRegistNo();
      if (registNo === null) return;
      // From now on the number is a part of the task, also where it is passed.
      this.route.map.registNo = registNo;
      RouterUtil.navigateWithMap('/claimApplicationReassignment/', this.route.map);
    });

  private checkReq(): ClaimCheckReq {
    return ClaimCheckReq.fromJson(this.route.map);
  }

  /** No decision without an opinion. */
  private async decide(work: () => Promise<unknown>): Promise<void> {
    if (this.opinion === '') return showLack('审批意见不能为空', '审批信息');
    await this.act(work);
  }

  /** One action at a time, and none after a decision that has arrived without an answer. */
  private act(work: () => Promise<unknown>): Promise<void> {
    return this.oneAtATime(async () => {
      const { decision } = this.entries.unanswered() ?? {};
      if (decision && (await this.hasEndedWith(decision))) {
        if (this.entries.hasNews) Alert('之后修改的内容未保存');
        await this.entries.forget();
        return this.succeed(decision);
      }
      await this.take();
      await work();
    });
  }

  private async hasEndedWith(decision: string): Promise<boolean> {
    const status = endings[decision];
    if (!status) return false;
    const { businessno, flowid, logno } = this.task;
    const query = { businessNo: businessno, nodeStatus: [status], nodeLevel: '-1', pageNum: 1 };
    const request = ClaimCheckingReq.with(query);
    const reply = await ClaimCheckingService.queryClaimCheckingList(request, true);
    const tasks = reply?.pageInfo?.content ?? [];
    return tasks.some((task) => task.flowid === flowid && task.logno === logno);
  }

  private send<Reply extends { rtnCode: string | null }>(
    decision: string,
    save: () => Promise<Reply | null>,
  ): Promise<Reply | null | undefined> {
    this.decision = decision;
    return this.entries.save(save);
  }

  private async finish(
    decision: string,
    save: () => Promise<{ rtnCode: string | null } | null>,
  ): Promise<void> {
    const reply = await this.send(decision, save);
    if (reply?.rtnCode === '0000') this.succeed(decision);
    else Alert(`${decision}失败`);
  }

  private succeed(decision: string): void {
    const isPassed = decision === '审核通过';
    const message = passes[this.task.businesstype ?? '']?.message ?? '审核通过';
    Alert(isPassed ? message : `${decision}成功`);
    if (this.mounted) RouterUtil.pop(isPassed || undefined);
  }
}

type Save<Request> = (request: Request) => Promise<SaveClaimHandleInfoResp | null>;

interface Pass {
  /** Whether the task may be passed as it is. */
  check: (key: ClaimCheckReq) => Promise<boolean>;
  save: Save<object>;
  message?: string;
}

const handle =
  (save: Save<SaveClaimHandleInfoReq>): Save<object> =>
  (fields) =>
    save(SaveClaimHandleInfoReq.fromJson(fields));

/** By business type. Tasks of other types are passed at the office alone. */
const passes: Partial<Record<string, Pass>> = {
  C: {
    check: ClaimCheckingService.actualClaimCheck,
    save: handle(ClaimCheckingService.saveClaimHandleInfo),
    message: '实赔审核通过',
  },
  L: {
    check: ClaimCheckingService.saveApprovalInfoCheck,
    save: (fields) => ClaimCheckingService.saveApprovalInfo(SaveApprovalInfoReq.fromJson(fields)),
  },
  Z: {
    check: ClaimCheckingService.claimCancelCheck,
    save: handle(ClaimCheckingService.claimCancelSave),
  },
  A: {
    check: ClaimCheckingService.cancellationPassCheck,
    save: handle(ClaimCheckingService.cancellationPassSave),
  },
  R: {
    check: ClaimCheckingService.reopenPassCheck,
    save: handle(ClaimCheckingService.reopenPassSave),
  },
};

/** What the levels above call a task, by business type. */
const upperNodeTypes: Record<string, string> = { Z: 'vercc', A: 'verca', R: 'verir' };

/** Lets the user pick one of several things that may have the same name. */
async function choose<T>(items: T[], nameOf: (item: T) => string): Promise<T | undefined> {
  const choices = items.map((item) => ChipDto.of('', nameOf(item)));
  let chosen: T | undefined;
  await OVKCupertinoPick.dropSingleSelect((choice) => {
    chosen = items[choices.indexOf(choice)];
  }, choices);
  return chosen;
}
