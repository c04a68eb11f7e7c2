// Every editor of something that the gateway keeps, as states without any markup.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { ClaimListQueryReq } from '@/model/workbench/claimTasks/claim_list_query';
import { ClaimSwflogReqDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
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
  for (const close of ['pop', 'popRefresh', 'popRefreshPage', 'popToPage'] as const) {
    vi.spyOn(RouterUtil, close).mockReturnValue();
  }
}

export interface Editor {
  url: string;
  /** Opens it as a user does, the one with this number or any. */
  open: (state: State, number?: string) => Promise<Opened>;
}

export interface Opened {
  /** Saves it as a draft, if it has any. */
  save: () => Promise<unknown>;
  /** Changes something that its form shows. */
  change: () => void;
  /** All that the user can change. */
  form: object;
  /** Ends the page. */
  leave: () => void;
}

const opened = (
  state: { dispose(): void },
  form: object,
  save: Opened['save'],
  change: Opened['change'],
): Opened => ({ form, save, change, leave: () => state.dispose() });

/** The one with this report number, or the first one. */
function taskOf<T extends { registno: string | null }>(tasks: T[] | null, number?: string): T {
  return tasks!.find(({ registno }) => !number || registno === number)!;
}

async function openRegistration(claimstatus: string, number?: string) {
  const request = ClaimSwflogReqDto.with({ pageNum: 1, claimstatus });
  const { content } = (await FilingCaseService.queryClaimList(request))!;
  const route = newRoute({ ...taskOf(content, number).toJson(), canEdit: true });
  const state = new FilingCaseDetailPageState(route, undefined);
  await state.load();
  const { households, losses } = state.registration!;
  if (claimstatus === TaskStatus.untouched) {
    Object.assign(households[0]!, { familyname: '朱立军', disasterarea: 1, affectedarea: 1 });
    Object.assign(households[0]!, { noproductionarea: 0, lossquantity: 1, lossamount: 600 });
    Object.assign(losses[0]!, { kindname: '水稻', itemdetailname: '水稻', sumclaim: 600 });
    losses[0]!.lossfeetypename = '赔款';
  }
  const change = () => Object.assign(losses[0]!, { sumclaim: 700 });
  return opened(state, state.registration!, state.saveDraft, change);
}

async function openAdjustment(registno: string) {
  const state = await openCase(registno);
  const editor = state.editor!;
  const change = () => Object.assign(editor.facts, { damageinsured: 3 });
  return opened(state, editor, openStep(AdjustmentBasicPageState, editor).saveDraft, change);
}

async function openQuickClaim(nodestatus: string, number?: string) {
  const query = { pageNum: 1, pageSize: 10, nodestatus };
  const { content } = (await QuickClaimService.queryQuickClaimList(query))!;
  const route = newRoute({ ...taskOf(content, number).toJson(), canEdit: true });
  const state = new QuickClaimsDetailPageState(route, undefined);
  await state.load();
  const { quickClaim } = state.editor!;
  const change = () => Object.assign(quickClaim.prplQuickCheckDto!, { estimateLoss: 700 });
  return opened(state, quickClaim, state.saveDraft, change);
}

export const editors: Record<string, Editor> = {
  'a farmer': {
    url: Api.SAVE_CUSTOMER,
    open: async () => {
      const route = newRoute({ customerCode: 'C320832001200', pageIndex: 2 });
      const state = new CustomerMainPageState(route, undefined);
      await state.load();
      await state.goTo(2);
      const base = state.farmer!.customerBasicInfoDto!;
      const change = () => Object.assign(base, { phoneNumber: '13912345678' });
      return opened(state, state.farmer!, () => state.next(), change);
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
      return opened(state, state.record, state.confirm, change);
    },
  },
  'a proposal': {
    url: Api.SAVE_PROPOSAL,
    open: async ({ proposals }, number) => {
      const numbers = proposals
        .filter(({ stage }) => stage === 'temporary')
        .map(({ record }) => record.tmainQueryDetailRespDto.proposalno);
      const proposalno = number ?? numbers[0];
      const state = new InsuranceDetailPageState(newRoute({ proposalno }), undefined);
      await state.load();
      const main = state.editor!.proposal.tmainQueryDetailRespDto!;
      const change = () => Object.assign(main, { datacollectionbasis: '实地丈量' });
      return opened(state, state.editor!, state.saveDraft, change);
    },
  },
  'a survey': {
    url: Api.SAVE_CHECK_INFO,
    open: async (_, number) => {
      const found = await querySurveys('2', 0, new ClaimListQueryReq());
      const task = taskOf(found!.appClaimShowBaseDtoPageInfo!.content, number);
      const state = new SurveyDetailPageState(newRoute(task.toJson()), undefined);
      await Promise.all([state.load(), state.photos.load()]);
      const change = () => Object.assign(state.check!, { estimateloss: 700 });
      return opened(state, state.check!, state.saveDraft, change);
    },
  },
  'a new registration': { url: Api.SAVECLAIMINFO, open: () => openRegistration('0') },
  'a registration': {
    url: Api.SAVECLAIMINFO,
    open: (_, number) => openRegistration('2', number),
  },
  'a new adjustment': { url: Api.SAVEAJUSTMENT, open: () => openAdjustment(samples.sow) },
  'an adjustment': {
    url: Api.SAVEAJUSTMENT,
    open: (_, number = samples.rice) => openAdjustment(number),
  },
  'a new quick claim': { url: Api.QUICK_SAVE, open: () => openQuickClaim('1') },
  'a quick claim': { url: Api.QUICK_SAVE, open: (_, number) => openQuickClaim('2', number) },
};
