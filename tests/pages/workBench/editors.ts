// Every editor of something that the gateway keeps, as states without any markup.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { ClaimListQueryReq } from '@/model/workbench/claimTasks/claim_list_query';
import { ClaimSwflogReqDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { TemporaryListReq } from '@/model/workbench/claimTasks/temporary/temporary_list';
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
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import type { State } from '../../../gateway';
import { newRoute, signInUser } from '../../support/screens';
import { openCase, openStep, samples } from './claimTasks/adjustment/case';

/** Signs the user in, and lets no editor close a screen. */
export async function prepareEditors(): Promise<void> {
  await signInUser();
  await OfflineService.creatTable();
  vi.spyOn(RouterUtil, 'pop').mockReturnValue();
  vi.spyOn(RouterUtil, 'popRefreshPage').mockReturnValue();
  vi.spyOn(RouterUtil, 'popToPage').mockReturnValue();
}

export interface Editor {
  url: string;
  /** Opens it as a user does. */
  open: (state: State) => Promise<Opened>;
}

interface Opened {
  /** Saves it as a draft, if it has any. */
  save: () => Promise<unknown>;
  /** Changes something that its form shows. */
  change: () => void;
}

async function openRegistration(claimstatus: string) {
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
  const change = () => Object.assign(losses[0]!, { sumclaim: 700 });
  return { save: state.saveDraft, change };
}

async function openAdjustment(registno: string) {
  const { editor } = await openCase(registno);
  const change = () => Object.assign(editor!.facts, { damageinsured: 3 });
  return { save: openStep(AdjustmentBasicPageState, editor!).saveDraft, change };
}

async function openQuickClaim(nodestatus: string) {
  const query = { pageNum: 1, pageSize: 10, nodestatus };
  const [task] = (await QuickClaimService.queryQuickClaimList(query))!.content!;
  const route = newRoute({ ...task!.toJson(), canEdit: true });
  const state = new QuickClaimsDetailPageState(route, undefined);
  await state.load();
  const survey = state.editor!.quickClaim.prplQuickCheckDto!;
  const change = () => Object.assign(survey, { estimateLoss: 700 });
  return { save: state.saveDraft, change };
}

export const editors: Record<string, Editor> = {
  'a farmer': {
    url: Api.SAVE_CUSTOMER,
    open: async () => {
      const route = newRoute({ customerCode: 'C320832001200', pageIndex: 2 });
      const state = new CustomerMainPageState(route, undefined);
      await state.load();
      state.goTo(2);
      const base = state.farmer!.customerBasicInfoDto!;
      const change = () => Object.assign(base, { phoneNumber: '13912345678' });
      return { save: () => state.next(), change };
    },
  },
  'a temporary record': {
    url: Api.TEMPORARY_SAVE,
    open: async () => {
      const query = TemporaryListReq.with({
        classcode: '',
        appliname: '',
        reservationNo: '',
        page: 1,
      });
      const list = await TemporaryService.getTemporaryList(query);
      const [row] = list!.certificateOfCertificateSmallVoList!;
      const state = new TemporaryAddState(newRoute(row!.toJson()), undefined);
      await state.initState();
      const change = () => Object.assign(state.record, { mobile: '13912345678' });
      return { save: state.confirm, change };
    },
  },
  'a proposal': {
    url: Api.SAVE_PROPOSAL,
    open: async ({ proposals }) => {
      const { record } = proposals.find(({ stage }) => stage === 'temporary')!;
      const { proposalno } = record.tmainQueryDetailRespDto;
      const state = new InsuranceDetailPageState(newRoute({ proposalno }), undefined);
      await state.load();
      const main = state.editor!.proposal.tmainQueryDetailRespDto!;
      const change = () => Object.assign(main, { datacollectionbasis: '实地丈量' });
      return { save: state.saveDraft, change };
    },
  },
  'a survey': {
    url: Api.SAVE_CHECK_INFO,
    open: async () => {
      const found = await querySurveys('2', 0, new ClaimListQueryReq());
      const [task] = found!.appClaimShowBaseDtoPageInfo!.content!;
      const state = new SurveyDetailPageState(newRoute(task!.toJson()), undefined);
      await Promise.all([state.load(), state.photos.load()]);
      const change = () => Object.assign(state.check!, { estimateloss: 700 });
      return { save: state.saveDraft, change };
    },
  },
  'a new registration': { url: Api.SAVECLAIMINFO, open: () => openRegistration('0') },
  'a registration': { url: Api.SAVECLAIMINFO, open: () => openRegistration('2') },
  'a new adjustment': { url: Api.SAVEAJUSTMENT, open: () => openAdjustment(samples.sow) },
  'an adjustment': { url: Api.SAVEAJUSTMENT, open: () => openAdjustment(samples.rice) },
  'a new quick claim': { url: Api.QUICK_SAVE, open: () => openQuickClaim('1') },
  'a quick claim': { url: Api.QUICK_SAVE, open: () => openQuickClaim('2') },
};
