// What a survey sends when it is saved.
import { areaName } from '@/model/common/administration_model';
import type { ImageDataModel } from '@/model/common/image_data_model';
import type { UserInfo } from '@/model/user/user_info';
import { FileInfo, SavePrplcertifyimgReqDto } from '@/model/workbench/claimTasks/certify_images';
import type { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import type { ClaimQueryListContent } from '@/model/workbench/claimTasks/claim_list_query';
import type { QueryInsuredInfoDtos } from '@/model/workbench/claimTasks/query_insured_info_resq';
import {
  CheckModifyRegistDto,
  PrplcertifydirectDtoList,
  PrplcheckDto,
  SaveCheckReqDto,
  SaveCheckToAppReq,
  SaveDirectAndimgToAppReqDto,
  SavePrplcertifyDirectReqDto,
} from '@/model/workbench/claimTasks/save_check_to_app_req';
import { Operation } from '@/model/workbench/claimTasks/task_codes';
import { assign } from '@/utils/assign';
import { parseNumber } from '@/utils/json_analytic';
import { factsOf } from './survey_facts';

interface Survey {
  task: ClaimQueryListContent;
  check: CheckResp;
  groups: ImageDataModel[];
  /** The first person whom the policy insures. */
  insured: QueryInsuredInfoDtos | undefined;
  user: UserInfo;
}

/** The number of households; null when the text is no whole number. */
export function householdsOf({ damageinsured }: CheckResp): number | null {
  const households = parseNumber(damageinsured ?? '');
  return Number.isInteger(households) ? households : null;
}

/** Of a survey on the spot, unless the office says otherwise. */
const kindOf = ({ checknature, checktype, claimnotificationflag }: CheckResp) => ({
  checknature: checknature || '1',
  checktype: checktype || 'L',
  claimnotificationflag: claimnotificationflag || '1',
});

export function surveyRequest(survey: Survey, operation: Operation): SaveCheckToAppReq {
  const { task, check, user } = survey;
  const { usercode, username, isAgent } = user;
  // The surveyor submits; an assistant only finishes their own task.
  const operateType = isAgent ? Operation.draft : operation;
  return SaveCheckToAppReq.with({
    operateType,
    saveCheckReqDto: SaveCheckReqDto.pickFrom({
      ...task,
      context: surveyReport(survey),
      operateType,
      prplcheckDto: PrplcheckDto.pickFrom({
        ...check,
        ...kindOf(check),
        checker1: isAgent ? null : username,
        damageinsured: householdsOf(check),
        policyno: task.policyno,
        riskcode: task.riskcode,
      }),
      prplcheckGisDtoList: check.gisinfolist?.filter(({ latitude }) => latitude) ?? [],
      checkModifyRegistDto: correctionOf(survey),
    }),
    saveDirectAndimgToAppReqDto: photosOf(survey),
    ...(isAgent && {
      coinsurerflag: '1',
      coinsurercode: usercode,
      coinsurername: username,
      completestatus: operation,
    }),
  });
}

const correctionOf = ({ task, check }: Survey) =>
  CheckModifyRegistDto.pickFrom({
    causeAreaCode: check.newAdministration5 || (check.newAdministration4 ?? ''),
    causeAreaName: areaName(factsOf(check)),
    causeCode: check.newCauseCode,
    causeName: check.newCauseName,
    causeDateTime: check.newCauseDateTime,
    ctastropheCode: check.newCatastropheCode,
    ctastropheName: check.newCatastropheName,
    damagedSuject: check.newDamagedSubject,
    damagedSubjectName: check.newDamagedSubjectName,
    modifyFlag: (task.version ?? 0) > 0 ? '1' : '0',
    registNo: task.registno,
    version: task.version,
  });

/** The types of photos, and those photos that the gateway has already. */
function photosOf({ task, groups, user }: Survey): SaveDirectAndimgToAppReqDto {
  const { usercode, username, comCode } = user;
  const filed = groups.flatMap(({ imageList }) => imageList ?? []).filter(({ fileId }) => fileId);
  return SaveDirectAndimgToAppReqDto.with({
    savePrplcertifyDirectReqDto: SavePrplcertifyDirectReqDto.pickFrom({
      ...task,
      usercode,
      prplcertifydirectDtoList: groups.map(({ itemResult }) =>
        PrplcertifydirectDtoList.pickFrom({
          ...task,
          typecode: itemResult?.codeCode ?? null,
          typename: itemResult?.codecname ?? null,
        }),
      ),
    }),
    savePrplcertifyimgReqDto: SavePrplcertifyimgReqDto.pickFrom({
      ...task,
      registno: null,
      riskCode: task.riskcode,
      loginComCode: comCode,
      userCode: usercode,
      userName: username,
      fileList: filed.map((photo) =>
        assign(FileInfo.ofPhoto(photo, task.templatecode), {
          fileTypeCode: photo.typecode,
          fileUrl: null,
        }),
      ),
    }),
  });
}

/** The report that the office reads. */
function surveyReport({ task, check, insured, user }: Survey): string {
  const { isAgent, username } = user;
  const event = check.newCatastropheName ? `(${check.newCatastropheName})` : '';
  const surveyor = `${isAgent ? '协保员' : '查勘员'}${username ?? ''}`;
  return `报案号:${task.registno ?? ''}
保单号:${task.policyno ?? ''}
被保险人:${task.insuredname ?? ''}
[${insured?.identifynumber ?? ''}]
联系方式:${insured?.phonenumber ?? ''}
投保险种:${task.riskname ?? ''}
${check.checkdate ?? ''}经${surveyor}查勘，保险标的${check.newDamagedSubjectName ?? ''}（损失原因为:${check.damagename ?? ''}${event},估计损失金额为${check.estimateloss ?? 0}元。)`;
}
