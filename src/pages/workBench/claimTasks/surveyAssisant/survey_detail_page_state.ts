import { CommonTools } from '@/controller/event/common_tools';
import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import {
  AppQueryByPolicynoReq,
  AppQueryByRegistnoReq,
} from '@/model/workbench/claimTasks/app_query_req';
import { type CheckResp, SurveyEntries } from '@/model/workbench/claimTasks/check_resp';
import { ClaimQueryListContent } from '@/model/workbench/claimTasks/claim_list_query';
import type { QueryInsuredInfoResq } from '@/model/workbench/claimTasks/query_insured_info_resq';
import type { SaveCheckToAppResq } from '@/model/workbench/claimTasks/save_check_to_app_req';
import { Operation, TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import type { Unread } from '@/services/api/report_failure';
import { SurveyAssisService } from '@/services/workbench/claimTasks/survey_assis_service';
import { openMap } from '@/services/workbench/open_map';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { parseNumber } from '@/utils/json_analytic';
import { LogUtil } from '@/utils/log_util';
import { oneAtATime } from '@/utils/one_at_a_time';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { showLack } from '@/widgets/controls/show_lack';
import { EditorState } from '@/widgets/editors/editor_state';
import { readStored } from '@/widgets/editors/read_stored';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { CasePhotos } from '@/widgets/photos/case_photos';
import { claimPhotos } from '../claim_photos';
import { isComplete, newLocation, SurveyFormState } from '../widgets/survey_form_state';
import { forgetOpened, keepOpened, openedSurveys } from './opened_surveys';
import { factsOf } from './survey_facts';
import { householdsOf, surveyRequest } from './survey_request';
import { surveyNow } from './survey_tasks';

export class SurveyDetailPageState extends EditorState<CheckResp> {
  /** As its list had it, until the gateway tells how it is now. */
  task = ClaimQueryListContent.fromJson(this.route.map);
  readonly isOfAnimals = this.task.templatecode === TemplateCode.herds;
  form?: SurveyFormState;
  photos = this.newPhotos();
  protected readonly entries = new UnsavedEntries(SurveyEntries, 'survey', this.task.businessno);
  private insured?: QueryInsuredInfoResq;
  private opening?: Promise<unknown>;
  /** Whether the gateway had none when the survey was opened, nor has got any since. */
  private hasNoPhotos = false;
  private readonly oneAtATime = oneAtATime();

  /** What has been found. */
  get check() {
    return this.answer;
  }

  get isEditable(): boolean {
    return this.task.nodestatus !== TaskStatus.done;
  }

  private newPhotos(): CasePhotos {
    return new CasePhotos({
      number: this.task.businessno ?? '',
      archive: claimPhotos({
        ...this.task,
        // The list of tasks tells how many there are.
        onChanged: () => {
          this.hasNoPhotos = false;
          CommonTools.refreshStream.add(true);
        },
        hasNone: async () => {
          await this.opening;
          return this.hasNoPhotos;
        },
      }),
      codeType: 'ImageType',
      canEdit: ({ flag }) => this.isEditable && flag !== '1',
      isReadOnly: !this.isEditable,
      onSent: () => Alert('影像资料上传成功'),
    });
  }

  override initState(): void {
    super.initState();
    // Photographs can be taken while the rest is still on its way.
    this.photos.load();
  }

  protected formOf(check: CheckResp) {
    return this.isEditable ? check : null;
  }

  protected override async ask(): Promise<CheckResp | null> {
    const opening = readStored((unread) => this.read(unread)).catch(() => this.openAgain());
    this.opening = opening;
    const check = await opening;
    if (!check) return null;
    await this.keepEntries(check);
    this.form = this.newForm(check);
    return check;
  }

  protected async read(unread?: Unread): Promise<CheckResp | null> {
    const check = await this.query(unread);
    return check && this.complete(check);
  }

  private async query(unread?: Unread): Promise<CheckResp | null> {
    // A save can't do without what is stored now.
    const isDispensable = !this.check && (await this.opened()) !== undefined;
    const [task, check] = await Promise.all([
      surveyNow(this.task, isDispensable),
      this.queryCheck(isDispensable, unread),
    ]);
    if (!task || !check) return null;
    const isNews = task.nodestatus !== this.task.nodestatus;
    this.take(task);
    // Somebody has begun since the list was read.
    if (isNews && check.rtnCode !== '0000') return this.query(unread);
    if (this.isEditable) this.prepareForTheFields(task, check);
    return check;
  }

  /** Where the loss is there may be no signal. */
  private prepareForTheFields(task: ClaimQueryListContent, check: CheckResp): void {
    Promise.all([
      keepOpened({ task, check }),
      SurveyAssisService.keepChoices(task.policyno ?? ''),
    ]).catch((error) => LogUtil.get().error(error));
  }

  private queryCheck(isDispensable: boolean, unread?: Unread): Promise<CheckResp | null> {
    const request = AppQueryByRegistnoReq.with({ registNo: this.task.businessno ?? '' });
    const mayBeSaved = this.task.nodestatus === TaskStatus.underWay;
    return SurveyAssisService.queryDetialInfo(request, {
      unread: mayBeSaved ? unread : undefined,
      isDispensable,
    });
  }

  private async opened() {
    const all = await openedSurveys();
    return all.find(({ task }) => task.businessno === this.task.businessno);
  }

  /** Without a signal, the survey as it was when it was opened last has to do. */
  private async openAgain(): Promise<CheckResp | null> {
    const opened = await this.opened();
    if (!opened) return null;
    // Some work for days where there is none, and maybe on a full phone.
    await keepOpened(opened).catch((error) => LogUtil.get().error(error));
    // It has what the survey corrects of the report, and its list may be older.
    if (this.isEditable) this.take(opened.task);
    return this.complete(opened.check);
  }

  private take(task: ClaimQueryListContent): void {
    const wasEditable = this.isEditable;
    this.task = task;
    this.hasNoPhotos = task.materialcount === '0';
    if (this.isEditable === wasEditable) return;
    this.photos = this.newPhotos();
    this.photos.load();
  }

  /** With what is known from the list. */
  private complete(check: CheckResp): CheckResp {
    const { task } = this;
    if (!check.gisinfolist?.length) check.gisinfolist = [newLocation(task.businessno)];
    if (!check.damagecode) {
      assign(check, { damagecode: task.damagecode, damagename: task.damagename });
    }
    check.fromSurveyList(task.toJson());
    return check;
  }

  private newForm(check: CheckResp): SurveyFormState {
    const { businessno, policyno } = this.task;
    const facts = factsOf(check);
    return new SurveyFormState(
      () => facts,
      () => this.setState(),
      {
        canEdit: this.isEditable,
        isOfAnimals: this.isOfAnimals,
        policyno,
        registno: businessno,
        read: (text, fact) =>
          fact === 'damageInsured' ? text : (parseNumber(text) ?? (text ? null : 0)),
        locations: () => check.gisinfolist!,
        eventCause: () => check.damagecode,
        typedCounts: check.typedCounts,
        onMoment: (moment) => {
          check.newCauseDateTime = moment;
        },
      },
    );
  }

  /** The first thing that keeps the survey from being saved. */
  private get problem(): string | null {
    const check = this.check!;
    const form = this.form!;
    if (!check.checkdate) return '请选择查勘日期';
    if (!check.gisinfolist!.every(isComplete)) return '请完善查勘地点信息';
    if (householdsOf(check) === null) return '请输入出险户次';
    if (!check.damagestartdate) return '请输入出险时间';
    if (!check.newAdministration3) return '请输入出险地点';
    if (this.isOfAnimals) {
      if (!form.textOf('deathQuantity')) return '请输入死亡数量';
      if (!check.deathunit) return '请选择死亡数量单位';
      if (!form.textOf('killQuantity')) return '请输入扑杀数量';
      if (!check.killunit) return '请选择扑杀数量单位';
    }
    if (form.quantityError) return form.quantityError;
    if (!check.damagename) return '请选择出险原因';
    return check.newDamagedSubjectName ? null : '请选择受损标的';
  }

  /** Whether the survey can be saved; the user is told what is missing. */
  private async isReady(): Promise<boolean> {
    const { problem } = this;
    if (problem) showLack(problem);
    // A save names all photos of the case.
    return !problem && (await this.photos.isComplete());
  }

  saveDraft = () =>
    this.oneAtATime(async () => {
      if (!(await this.isReady())) return;
      const reply = await this.save(Operation.draft);
      if (reply === undefined) return;
      if (reply?.rtnCode === '0000') {
        Alert('暂存成功！');
        RouterUtil.popRefreshPage();
        return;
      }
      Alert((reply?.rtnCode === '9999' && reply.rtnMsg) || '暂存失败！');
      LogUtil.get().debug(reply?.rtnMsg);
    });

  askToSubmit = () =>
    this.oneAtATime(async () => {
      if (!(await this.isReady())) return;
      if (this.photos.groups.every(({ imageList }) => !imageList?.length)) {
        return showLack('查勘照片不能为空', this.photos.groups[0]?.typeName);
      }
      ShowDialogPage.showCommonDialog('需消耗流量，是否确认提交?', this.submit);
    });

  private submit = () =>
    this.oneAtATime(async () => {
      if (await this.hasArrived()) {
        // What was entered is offered again should the survey be returned.
        if (this.entries.hasNews) Alert('之后修改的内容未保存');
        await forgetOpened(this.task);
        return RouterUtil.popToPage('/surveyAssisant/', true);
      }
      if (!(await this.sendPhotos())) return void Alert('影像资料上传失败!');
      const reply = await this.save(Operation.submission);
      if (reply === undefined) return;
      if (reply?.rtnCode === '0000') {
        Alert('提交成功！');
        RouterUtil.popToPage('/surveyAssisant/', true);
      } else if (reply?.rtnCode === '99999') Alert(reply.rtnMsg);
      else Alert(`提交失败！${reply?.rtnMsg ?? ''}`);
    });

  /** Whether it is submitted since a save whose answer was lost; the user has been told then. */
  private async hasArrived(): Promise<boolean> {
    if (!this.entries.unanswered()) return false;
    const task = await surveyNow(this.task);
    return task?.nodestatus === TaskStatus.done;
  }

  /** Whether none waits any more: a submitted survey is only looked at, and nobody could send it. */
  private async sendPhotos(): Promise<boolean> {
    const { photos } = this;
    const isWaiting = () => photos.upload.photos.length > 0;
    if (isWaiting()) await underOverlay(() => photos.send(true, { showLoading: true }));
    return !isWaiting();
  }

  /** Undefined when the user wants to keep what somebody else has saved. */
  private async save(operation: Operation): Promise<SaveCheckToAppResq | null | undefined> {
    if (!this.insured?.rtnCode) {
      const request = AppQueryByPolicynoReq.with({ policyno: this.task.policyno });
      const query = () => SurveyAssisService.queryInsuredInfo(request);
      this.insured = (await underOverlay(query)) ?? undefined;
      // The report would lack whom the policy insures.
      if (!this.insured) return null;
    }
    const [insured] = this.insured.queryInsuredInfoDtos ?? [];
    const user = await AuthService.getUserInfo();
    const reply = await this.entries.save(() => {
      // By now the task says how often the report was corrected, also by an own save without an answer.
      const { task, check, photos } = this;
      const survey = { task, check: check!, groups: photos.groups, insured, user };
      const request = surveyRequest(survey, operation);
      return underOverlay(() => SurveyAssisService.saveReportInfo(request));
    });
    if (reply?.rtnCode === '0000') await forgetOpened(this.task);
    return reply;
  }

  openPlots = () => {
    const { administration, policyno, registno, riskname, riskcode, templatecode } = this.task;
    return openMap({
      type: '2',
      area: administration,
      proposalno: policyno,
      registno,
      riskname,
      riskCode: riskcode,
      readOnly: this.isEditable ? '0' : '1',
      templatecode,
    });
  };
}
