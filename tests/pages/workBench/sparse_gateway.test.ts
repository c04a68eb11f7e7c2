// Gateways differ in how they say that there is nothing. None of it may hold up the work, or change what is
// saved.
import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { ClaimListQueryReq } from '@/model/workbench/claimTasks/claim_list_query';
import { ClaimSwflogReqDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { AdjustmentBasicPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_basic_page_state';
import { FilingCaseDetailPageState } from '@/pages/workBench/claimTasks/filingCase/filing_case_detail_page_state';
import { QuickClaimsDetailPageState } from '@/pages/workBench/claimTasks/quickClaims/quick_claims_detail_page_state';
import { SurveyDetailPageState } from '@/pages/workBench/claimTasks/surveyAssisant/survey_detail_page_state';
import { querySurveys } from '@/pages/workBench/claimTasks/surveyAssisant/survey_tasks';
import { CustomerMainPageState } from '@/pages/workBench/policyTasks/customer/customer_main_page_state';
import { InsuranceDetailPageState } from '@/pages/workBench/policyTasks/insurance/insurance_detail_page_state';
import { TemporaryAddState } from '@/pages/workBench/policyTasks/temporary/temporary_add_state';
import { Api } from '@/services/api/api';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import type { State } from '../../../gateway';
import { answerSparsely, useSignedInGateway } from '../../support/gateway';
import { judgeRefusals } from '../../support/questions';
import { newRoute, signInUser } from '../../support/screens';
import { openCase, openStep, samples } from './claimTasks/adjustment/case';

beforeEach(async () => {
  await signInUser();
  await OfflineService.creatTable();
  vi.spyOn(RouterUtil, 'pop').mockReturnValue();
  vi.spyOn(RouterUtil, 'popRefreshPage').mockReturnValue();
  vi.spyOn(RouterUtil, 'popToPage').mockReturnValue();
});

interface Editor {
  url: string;
  /** Opens it, and saves without any change. */
  save: (state: State) => Promise<unknown>;
}

async function saveRegistration(claimstatus: string) {
  const request = ClaimSwflogReqDto.with({ pageNum: 1, claimstatus });
  const [task] = (await FilingCaseService.queryClaimList(request))!.content!;
  const route = newRoute({ ...task!.toJson(), canEdit: true });
  const state = new FilingCaseDetailPageState(route, undefined);
  await state.load();
  const { households, losses } = state.registration!;
  Object.assign(households[0]!, { familyname: '朱立军', disasterarea: 1, affectedarea: 1 });
  Object.assign(households[0]!, { noproductionarea: 0, lossquantity: 1, lossamount: 600 });
  Object.assign(losses[0]!, { kindname: '水稻', itemdetailname: '水稻', sumclaim: 600 });
  losses[0]!.lossfeetypename = '赔款';
  await state.saveDraft();
}

async function saveAdjustment(registno: string) {
  const { editor } = await openCase(registno);
  await openStep(AdjustmentBasicPageState, editor!).saveDraft();
}

async function saveQuickClaim(nodestatus: string) {
  const query = { pageNum: 1, pageSize: 10, nodestatus };
  const [task] = (await QuickClaimService.queryQuickClaimList(query))!.content!;
  const route = newRoute({ ...task!.toJson(), canEdit: true });
  const state = new QuickClaimsDetailPageState(route, undefined);
  await state.load();
  await state.saveDraft();
}

const editors: Record<string, Editor> = {
  'a farmer': {
    url: Api.SAVE_CUSTOMER,
    save: async () => {
      const route = newRoute({ customerCode: 'C320832001200', pageIndex: 2 });
      const state = new CustomerMainPageState(route, undefined);
      await state.load();
      state.goTo(2);
      await state.next();
    },
  },
  'a temporary record': {
    url: Api.TEMPORARY_SAVE,
    save: async ({ temporaryRecords }) => {
      const [record] = temporaryRecords.values();
      const map = { ...record, appliname: '周德贵', classname: '种植险', riskname: '水稻' };
      const state = new TemporaryAddState(newRoute(map), undefined);
      await state.initState();
      await state.confirm();
    },
  },
  'a proposal': {
    url: Api.SAVE_PROPOSAL,
    save: async ({ proposals }) => {
      const { record } = proposals.find(({ stage }) => stage === 'temporary')!;
      const { proposalno } = record.tmainQueryDetailRespDto;
      const state = new InsuranceDetailPageState(newRoute({ proposalno }), undefined);
      await state.load();
      await state.saveDraft();
    },
  },
  'a survey': {
    url: Api.SAVE_CHECK_INFO,
    save: async () => {
      const found = await querySurveys('2', 0, new ClaimListQueryReq());
      const [task] = found!.appClaimShowBaseDtoPageInfo!.content!;
      const state = new SurveyDetailPageState(newRoute(task!.toJson()), undefined);
      await Promise.all([state.load(), state.photos.load()]);
      await state.saveDraft();
    },
  },
  'a new registration': { url: Api.SAVECLAIMINFO, save: () => saveRegistration('0') },
  'a registration': { url: Api.SAVECLAIMINFO, save: () => saveRegistration('2') },
  'a new adjustment': { url: Api.SAVEAJUSTMENT, save: () => saveAdjustment(samples.sow) },
  'an adjustment': { url: Api.SAVEAJUSTMENT, save: () => saveAdjustment(samples.rice) },
  'a new quick claim': { url: Api.QUICK_SAVE, save: () => saveQuickClaim('1') },
  'a quick claim': { url: Api.QUICK_SAVE, save: () => saveQuickClaim('2') },
};

/** What a save sends; an empty list may as well be missing, and a code is of no use there. */
async function useSave({ url, save }: Editor, prepare = () => {}) {
  await CacheManager.openCache().clear();
  await CacheManager.openOffline().clear('harvo_offline_box');
  const gateway = await useSignedInGateway();
  prepare();
  await save(gateway.state);
  return (await gateway.sent(url)).map((request) =>
    JSON.stringify(request, (key, value) =>
      key === 'rtnCode' || (String(value) === '' && value !== '') ? undefined : value,
    ),
  );
}

/** Some that nobody would take for "nothing". */
const refusals = [
  { rtnCode: '9999', rtnMsg: '未查询到数据' },
  { rtnCode: 'E1024', rtnMsg: '无此单证' },
  { rtnCode: 'E1024' },
  { rtnMsg: 'E1024' },
];

const cases = Object.entries(editors).flatMap(([name, editor]) =>
  refusals.map((refusal) => ({ name, editor, refusal })),
);

test.each(cases)(
  '$name is saved alike where $refusal says nothing',
  async ({ editor, refusal }) => {
    const expected = await useSave(editor);
    expect(expected).toHaveLength(1);
    const asked = judgeRefusals('继续');
    expect(await useSave(editor, () => answerSparsely(refusal))).toEqual(expected);
    // Whatever is opened, there is one question at most.
    expect(asked.length).toBeLessThanOrEqual(refusal === refusals[0] ? 0 : 1);
  },
);
