import { AuthService } from '@/controller/session/auth_service';
import { type AdministrationModel, areaName } from '@/model/common/administration_model';
import { UserInfo } from '@/model/user/user_info';
import { ClaimListQueryReq } from '@/model/workbench/claimTasks/claim_list_query';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { SurveyDetailPageState } from '@/pages/workBench/claimTasks/surveyAssisant/survey_detail_page_state';
import { querySurveys } from '@/pages/workBench/claimTasks/surveyAssisant/survey_tasks';
import { Api } from '@/services/api/api';
import { areaFields, policyOf } from '../../../../../gateway/claims';
import { insuredOf } from '../../../../../gateway/insured';
import type { Fields } from '../../../../../gateway/proposals';
import { otherIn } from '../../../../support/difference';
import { loseAnswers } from '../../../../support/gateway';
import { pause } from '../../../../support/questions';
import type { Pick } from '../../../../support/random_officer';
import { newRoute } from '../../../../support/screens';
import { typeKey } from '../../../../support/taps';
import type { ClaimFormOfficer } from './claim_form_officer';
import { placesIn } from './claim_lines';
import { SurveyFormOfficer } from './survey_form_officer';

/** What the phone has no field for. */
const hidden = [
  'affectedunit',
  'disasterunit',
  'noproductionunit',
  'deathunit',
  'killunit',
  'lossesunitcode',
  'checknature',
  'checktype',
  'claimnotificationflag',
];

/** What tells how a survey is now, and may be out of reach. */
const queries = [Api.QUERY_CLAIM_LIST, Api.QUERY_DETIAL_INFO];

export class SurveyOfficer extends SurveyFormOfficer {
  protected readonly url = Api.SAVE_CHECK_INFO;
  private state?: SurveyDetailPageState;
  /** How often the report was corrected before the last save. */
  private version = 0;
  /** As its list had it. */
  private row: Fields = {};
  /** What the phone keeps of the gateway's survey for when there is no signal. */
  private seen: Fields = {};
  /** Whether the officer sees what the phone has kept, and the gateway has another one. */
  private seesOldOne = false;
  protected readonly role: string = '查勘员';

  protected get form() {
    return this.state!.form!;
  }

  /** Of the task, or of what an assistant has to do for it. */
  protected get status(): string {
    return this.claim.tasks.findLast(({ node }) => node === 'check')!.status;
  }

  constructor(...given: ConstructorParameters<typeof SurveyFormOfficer>) {
    super(...given);
    Object.assign(this.do, this.withTask);
  }

  override begin(pick: Pick): Promise<void> {
    // Nothing is submitted without one.
    const { photos } = this.gateway.state;
    photos.push({ ...photos[0]!, businessno: this.registno, typecode: 'Z207' });
    const { survey } = this.claim;
    for (const key of hidden) survey[key] = `${key} of the office`;
    survey.estimatefee = 1;
    return super.begin(pick);
  }

  private readonly withTask: ClaimFormOfficer['do'] = {
    ...this.withColleague(
      (note) => {
        this.claim.survey.estimatefee = note;
        return true;
      },
      ({ saveCheckReqDto: { prplcheckDto } }) => prplcheckDto.estimatefee,
    ),
    'opens it without a signal': this.act(async () => {
      const relents = queries.map(loseAnswers);
      await this.start();
      for (const relent of relents) relent();
      if (!this.state!.form) return this.open();
      if (this.hasRestored) return;
      this.read(this.seen);
      // An unanswered save may have arrived, which the officer didn't want to go on with.
      this.seesOldOne = JSON.stringify(this.seen) !== JSON.stringify(this.stored());
    }),
  };

  protected async open(): Promise<void> {
    const search = ClaimListQueryReq.with({ participation: this.registno });
    const reply = await querySurveys(this.status, 0, search);
    const [row] = reply!.appClaimShowBaseDtoPageInfo!.content!;
    this.row = row!.toJson();
    // What was entered into the old one is compared with what the gateway has.
    await this.start();
    this.seesOldOne = false;
    this.remember();
    if (!this.hasRestored) this.read(this.seen);
  }

  protected override get isComparable(): boolean {
    return !this.seesOldOne;
  }

  protected override thinkAbout(question: string) {
    return question.includes('确认提交') ? pause() : undefined;
  }

  private async start(): Promise<void> {
    this.end();
    this.hasRestored = false;
    this.state = new SurveyDetailPageState(newRoute(this.row), undefined);
    await Promise.all([this.state.load(), this.state.photos.load()]);
    typeKey();
  }

  private remember(): void {
    this.version = this.claim.version;
    this.seen = this.stored();
  }

  private stored(): Fields {
    const { survey, found } = this.claim;
    return structuredClone({ survey, found });
  }

  /** Takes what the gateway had for what must go out. */
  private read({ survey, found }: Fields): void {
    const [damageStartDate, damageStartHour] = found.causeDateTime.split(' ');
    this.found = {
      checkDate: survey.checkdate,
      damageInsured: survey.damageinsured,
      damageStartDate,
      damageStartHour,
      ...areaFields(found.areaCode, 'administration', 'administrationname'),
      lossesNumber: survey.lossesnumber,
      affectedArea: survey.affectedarea,
      noProductionArea: survey.noproductionarea,
      disasterArea: survey.disasterarea,
      deathQuantity: survey.deathquantity,
      killQuantity: survey.killquantity,
      estimateLoss: survey.estimateloss,
      damageCode: found.causeCode,
      damageName: found.causeName,
      damagedSubject: found.subjectCode,
      damagedSubjectName: found.subjectName,
      catastropheCode: found.catastropheCode,
      catastropheName: found.catastropheName,
      innocenttreatmentflag: survey.innocenttreatmentflag,
    };
    this.places = survey.gisinfolist.length ? structuredClone(survey.gisinfolist) : [{}];
  }

  end(): void {
    this.state?.dispose();
  }

  protected save() {
    this.remember();
    return this.state!.saveDraft();
  }

  protected async submit(): Promise<boolean> {
    this.remember();
    await this.state!.askToSubmit();
    await this.afterAnswer().catch(() => {});
    return this.status === TaskStatus.done;
  }

  protected faultIn({
    saveCheckReqDto: request,
    saveDirectAndimgToAppReqDto: photos,
  }: Fields): string | undefined {
    const { prplcheckDto: survey, checkModifyRegistDto: correction, context } = request;
    const { found, places } = this;
    const { damageName: cause, damagedSubjectName: subject, catastropheName } = found;
    const event = catastropheName ? `(${catastropheName})` : '';
    const [insured] = insuredOf(policyOf(this.gateway.state, this.claim));
    const report =
      `[${insured!.identifynumber}]\n联系方式:${insured!.contactway}\n投保险种:${this.row.riskname}\n` +
      `${found.checkDate}经${this.role}李华查勘，保险标的${subject}` +
      `（损失原因为:${cause}${event},估计损失金额为${found.estimateLoss}元。)`;
    if (!context.endsWith(report)) return `the report says ${context}`;
    const { fileList } = photos.savePrplcertifyimgReqDto;
    const filed = this.gateway.state.photos.filter(
      ({ businessno }) => businessno === this.registno,
    );
    const typesOf = (list: Fields[], key: string) =>
      list
        .map((photo) => `${photo.fileId} ${photo[key]}`)
        .sort()
        .join();
    if (typesOf(fileList, 'fileTypeCode') !== typesOf(filed, 'typecode')) {
      return 'there are other photos';
    }
    const types = photos.savePrplcertifyDirectReqDto.prplcertifydirectDtoList;
    if (filed.some((photo) => types.every(({ typecode }: Fields) => typecode !== photo.typecode))) {
      return 'a photo has no type';
    }
    if (placesIn(request.prplcheckGisDtoList) !== placesIn(places)) return 'there are other places';
    const { causeDateTime, version } = correction;
    const moment = `${found.damageStartDate} ${found.damageStartHour}`;
    if (causeDateTime.slice(0, 19) !== moment) return 'the report has another time';
    if (version !== this.version) return 'a correction is made on an outdated one';
    const expected: Fields = {
      checkdate: found.checkDate,
      damageinsured: Number(found.damageInsured),
      damagestartdate: found.damageStartDate,
      damagestarthour: found.damageStartHour,
      lossesnumber: found.lossesNumber,
      affectedarea: found.affectedArea,
      noproductionarea: found.noProductionArea,
      disasterarea: found.disasterArea,
      deathquantity: found.deathQuantity,
      killquantity: found.killQuantity,
      estimateloss: found.estimateLoss,
      damagecode: found.damageCode,
      damagename: cause,
      causeAreaCode: found.administration5,
      causeAreaName: areaName(found as AdministrationModel),
      causeCode: found.damageCode,
      causeName: cause,
      ctastropheCode: found.catastropheCode,
      ctastropheName: catastropheName,
      damagedSuject: found.damagedSubject,
      damagedSubjectName: subject,
      innocenttreatmentflag: found.innocenttreatmentflag,
      ...Object.fromEntries(hidden.map((key) => [key, `${key} of the office`])),
    };
    return otherIn({ ...survey, ...correction }, expected);
  }
}

/** Somebody from the village who surveys for the insurer. */
export class AssistantOfficer extends SurveyOfficer {
  protected override readonly role = '协保员';

  protected override get status(): string {
    return this.claim.assistant!.status;
  }

  override async begin(pick: Pick): Promise<void> {
    const userCode = 'lihua';
    this.claim.assistant = { userCode, status: TaskStatus.untouched };
    const user = UserInfo.fromJson({
      userCode,
      userName: '李华',
      comCode: '32083200',
      isAgent: true,
    });
    await AuthService.saveUserInfo(user);
    return super.begin(pick);
  }
}
