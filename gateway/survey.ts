// How a survey is saved and submitted, and what it does to the case.
import {
  areaNameOf,
  type Circumstances,
  type Claim,
  claimOf,
  openTask,
  submit,
  takeUp,
  taskStatuses,
} from './claims';
import { type Endpoints, refuse } from './endpoint';
import { insuredOf } from './insured';
import { registerPhotos } from './photos';
import { type Fields, findProposal, mainOf } from './proposals';
import type { State } from './state';
import type { User } from './user';

/** The keys of a case's circumstances, and what a survey calls them. */
const corrected: Record<keyof Circumstances, string> = {
  areaCode: 'causeAreaCode',
  causeCode: 'causeCode',
  causeName: 'causeName',
  causeDateTime: 'causeDateTime',
  subjectCode: 'damagedSuject',
  subjectName: 'damagedSubjectName',
  catastropheCode: 'ctastropheCode',
  catastropheName: 'ctastropheName',
};

/** Notes what the survey has found otherwise than it was known. */
function correct(claim: Claim, correction: Fields): void {
  // Reads the correction in the order of the table above, with an empty text for whatever is null
  // or left out.
  const found = Object.fromEntries(
    Object.entries(corrected).map(([key, name]) => [key, correction[name] ?? '']),
  ) as unknown as Circumstances;
  // The same moment may come with its milliseconds.
  found.causeDateTime = found.causeDateTime.slice(0, 19);
  // The comparison as JSON also depends on the order of the keys, so claim.found must list them as
  // corrected does. An unchanged survey thus leaves the version alone.
  if (JSON.stringify(found) === JSON.stringify(claim.found)) return;
  claim.found = found;
  claim.version++;
}

function saveSurvey(state: State, user: User, request: Fields) {
  const { saveCheckReqDto: saved, saveDirectAndimgToAppReqDto: photos } = request;
  const claim = claimOf(state, saved.registno);
  const task = openTask(claim, 'check');
  // An assistant must be the one assigned to this case and can't save again once their part is
  // done.
  const isAssistant = request.coinsurerflag === '1';
  const { assistant } = claim;
  if (isAssistant && assistant?.userCode !== user.userCode) return refuse('该查勘任务未分配给您');
  if (isAssistant && assistant?.status === taskStatuses.done) {
    return refuse('协办任务已提交，请勿重复操作');
  }
  // Without this, the conversion to text below would store "null" as the number of households.
  if (saved.prplcheckDto.damageinsured === null) return refuse('出险户次不能为空');

  // A null leaves the earlier value of the survey in place, while a zero or an empty text replaces
  // it. This lets a later save send only part of the fields.
  const filled = Object.entries<unknown>(saved.prplcheckDto).filter(([, value]) => value !== null);
  Object.assign(claim.survey, Object.fromEntries(filled), {
    damageinsured: String(saved.prplcheckDto.damageinsured),
    checksite: areaNameOf(saved.checkModifyRegistDto.causeAreaCode),
    gisinfolist: saved.prplcheckGisDtoList,
  });
  correct(claim, saved.checkModifyRegistDto);
  registerPhotos(state, claim.registno, photos.savePrplcertifyimgReqDto.fileList);

  // An assistant's save sets nothing but the status of their own help; the task stays open for the
  // main surveyor. For the latter, type 4 submits the case, and any other type keeps the draft and
  // takes up the task.
  if (isAssistant) assistant!.status = request.completestatus;
  else if (request.operateType === '4') submit(state, claim, task, user);
  else takeUp(task, user);
  return {};
}

export const surveyEndpoints: Endpoints = {
  'POST /temp/api/v1/insurance/agriculture/prplcheck/queryCheckByRegistNo': ({ body, state }) =>
    claimOf(state, body.registNo).survey,

  'POST /temp/api/v1/insurance/agriculture/policy/queryInsuredInfoToClaimApp': ({
    body: { policyno },
    state,
  }) => {
    const policy = findProposal(state, policyno);
    if (!policy) return refuse('保单不存在');
    const { riskcode } = mainOf(policy);
    // The serial numbers count from one in the order that insuredOf gives.
    return {
      queryInsuredInfoDtos: insuredOf(policy).map((insured, index) => ({
        policyno,
        riskcode,
        serialno: index + 1,
        insuredname: insured.familyname,
        identifytype: insured.identifytype,
        identifynumber: insured.identifynumber,
        phonenumber: insured.contactway,
      })),
    };
  },

  'POST /temp/api/v1/insurance/agriculture/prplcheck/saveCheckInfoToApp': ({ body, state, user }) =>
    saveSurvey(state, user, body),
};
