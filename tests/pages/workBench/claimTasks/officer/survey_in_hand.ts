import { vi } from 'vitest';
import { type AdministrationModel, areaName } from '@/model/common/administration_model';
import { ClaimListQueryReq } from '@/model/workbench/claimTasks/claim_list_query';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { SurveyDetailPageState } from '@/pages/workBench/claimTasks/surveyAssisant/survey_detail_page_state';
import { querySurveys } from '@/pages/workBench/claimTasks/surveyAssisant/survey_tasks';
import { Api } from '@/services/api/api';
import { areaFields } from '../../../../../gateway/claims';
import type { Fields } from '../../../../../gateway/proposals';
import type { Pick } from '../../../../support/random_officer';
import { newRoute } from '../../../../support/screens';
import { typeKey } from '../../../../support/taps';
import { otherIn } from './form_in_hand';
import { SurveyFormInHand, textOf } from './survey_form_in_hand';

export class SurveyInHand extends SurveyFormInHand {
  protected readonly url = Api.SAVE_CHECK_INFO;
  private state?: SurveyDetailPageState;
  /** How often the report was corrected before the last save. */
  private version = 0;

  protected get form() {
    return this.state!.form!;
  }

  private get task() {
    return this.claim.tasks.findLast(({ node }) => node === 'check')!;
  }

  override begin(pick: Pick): Promise<void> {
    // Nothing is submitted without one.
    const { photos } = this.gateway.state;
    photos.push({ ...photos[0]!, businessno: this.registno, typecode: 'Z207' });
    return super.begin(pick);
  }

  protected async open(): Promise<void> {
    this.end();
    const search = ClaimListQueryReq.with({ participation: this.registno });
    const reply = await querySurveys(this.task.status, 0, search);
    const [row] = reply!.appClaimShowBaseDtoPageInfo!.content!;
    this.hasRestored = false;
    this.state = new SurveyDetailPageState(newRoute(row!.toJson()), undefined);
    await Promise.all([this.state.load(), this.state.photos.load()]);
    typeKey();
    if (!this.hasRestored) this.read();
  }

  /** Takes what the gateway has for what must go out. */
  private read(): void {
    const { survey, found } = this.claim;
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
    };
    this.places = survey.gisinfolist.length ? structuredClone(survey.gisinfolist) : [{}];
  }

  end(): void {
    this.state?.dispose();
  }

  protected save() {
    this.version = this.claim.version;
    return this.state!.saveDraft();
  }

  protected async submit(): Promise<boolean> {
    this.version = this.claim.version;
    await this.state!.askToSubmit();
    const isDone = () => this.task.status === TaskStatus.done;
    await vi.waitUntil(isDone, { timeout: 1000 }).catch(() => {});
    return isDone();
  }

  protected faultIn({ saveCheckReqDto: request }: Fields): string | undefined {
    const { prplcheckDto: survey, checkModifyRegistDto: correction, context } = request;
    const { found, places } = this;
    const { damageName: cause, damagedSubjectName: subject, catastropheName } = found;
    const event = catastropheName ? `(${catastropheName})` : '';
    const sentence =
      `${found.checkDate}经查勘员李华查勘，保险标的${subject}` +
      `（损失原因为:${cause}${event},估计损失金额为${found.estimateLoss}元。)`;
    if (!context.endsWith(sentence)) return `the report says ${context.split('\n').at(-1)}`;
    if (textOf(request.prplcheckGisDtoList) !== textOf(places)) return 'there are other places';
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
    };
    return otherIn({ ...survey, ...correction }, expected);
  }
}
