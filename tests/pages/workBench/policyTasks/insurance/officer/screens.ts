// The screens on which a proposal is entered, as states without any markup.
import type { ReactElement } from 'react';
import { expect, vi } from 'vitest';
import { CacheManager, offlineBox } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import type { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import {
  CustomerListPageState,
  type FarmerChoice,
} from '@/pages/workBench/policyTasks/customer/customer_list_page_state';
import {
  LandSelectedPageState,
  type TargetChoice,
} from '@/pages/workBench/policyTasks/customer/land_selected_page_state';
import {
  InsuranceDetailPageState,
  type NewProposal,
} from '@/pages/workBench/policyTasks/insurance/insurance_detail_page_state';
import { InsuranceGuidePageState } from '@/pages/workBench/policyTasks/insurance/insurance_guide_page_state';
import { InsuranceAppliPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_appli_page_state';
import { InsuranceBaseInfoPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_base_info_page_state';
import { InsuranceMainRiskPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_main_risk_page_state';
import { InsurancePaymentPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_payment_page_state';
import { InsuranceSpecialPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_special_page_state';
import { InsuranceSubsidyPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_subsidy_page_state';
import type { StepState } from '@/pages/workBench/policyTasks/insurance/steps/proposal_editor';
import { Box } from '@/platform/boxes';
import { netUtils } from '@/services/api/net_utils';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { LogUtil } from '@/utils/log_util';
import type { Fields } from '../../../../../../gateway/proposals';
import { answerQuestions, pause } from '../../../../../support/questions';
import { newRoute } from '../../../../../support/screens';

const steps = [
  InsuranceBaseInfoPageState,
  InsuranceAppliPageState,
  InsuranceMainRiskPageState,
  InsuranceSubsidyPageState,
  InsurancePaymentPageState,
  InsuranceSpecialPageState,
];

type Props = Partial<{ created: NewProposal } & FarmerChoice & TargetChoice>;

export class Screens {
  /** The editor, while one is open. */
  page: InsuranceDetailPageState | null = null;
  step: StepState | null = null;
  /** Beneath the editor of a new proposal. */
  guide: InsuranceGuidePageState | null = null;
  /** What the user does in the list of farmers that opens next. */
  inFarmers: (list: CustomerListPageState) => Promise<void> = async () => {};
  /** What the user takes of a farmer's land. */
  inLand: (land: LandSelectedPageState) => void | Promise<void> = () => {};
  /** What the user changes of a farmer. */
  inFarmer: (farmer: HistoryCustomerQueryRespDto) => void = () => {};
  /** Told of each request before it goes out. */
  onRequest = (_url: string, _body: Fields) => {};
  /** Told of each answer. */
  onReply = (_url: string, _reply: Fields) => {};
  /** What the view of a household was asked to show last. */
  viewed: Fields | null = null;
  private readonly open: ScreenRoute[] = [];
  private closeStep = () => {};
  private pending = 0;

  constructor(agreesTo: (question: string) => boolean) {
    vi.spyOn(LogUtil.get(), 'info').mockReturnValue();
    vi.spyOn(LogUtil.get(), 'debug').mockReturnValue();
    const { fetch } = netUtils;
    vi.spyOn(netUtils, 'fetch').mockImplementation((input, init) =>
      this.waitFor(async () => {
        const request = new Request(input, init);
        this.onRequest(request.url, await jsonOf(request));
        const response = await fetch(request);
        this.onReply(request.url, await jsonOf(response));
        // A slow machine takes its time to read it.
        const read = response.text.bind(response);
        return Object.assign(response, { text: () => this.waitFor(read) });
      }),
    );
    const { getUserInfo } = AuthService;
    vi.spyOn(AuthService, 'getUserInfo').mockImplementation(() => this.waitFor(getUserInfo));
    // The guide goes on only when the phone has given up what wasn't wanted.
    const wait = (work: () => Promise<void>) => this.waitFor(work);
    const { put, delete: remove } = Box.prototype;
    vi.spyOn(Box.prototype, 'put').mockImplementation(function (this: Box, ...entry) {
      return wait(() => put.apply(this, entry));
    });
    vi.spyOn(Box.prototype, 'delete').mockImplementation(function (this: Box, key) {
      return wait(() => remove.call(this, key));
    });
    // Nobody answers before what asks has ended.
    answerQuestions(agreesTo, pause);
    const close = (result?: unknown) => void this.open.pop()?.close(result);
    vi.spyOn(RouterUtil, 'push').mockImplementation((screen) => this.push(screen));
    vi.spyOn(RouterUtil, 'pop').mockImplementation(close);
    vi.spyOn(RouterUtil, 'popRefresh').mockImplementation(() => close(true));
    vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValue(undefined);
    vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation(async (path, map) => {
      if (path === '/customer_main/') return this.editFarmer(String(map.customerCode));
      this.viewed = map;
    });
  }

  private async waitFor<T>(work: () => Promise<T>): Promise<T> {
    this.pending++;
    return work().finally(() => this.pending--);
  }

  /** Until nothing happens any more. */
  async settle(): Promise<void> {
    for (let quiet = 0; quiet < 3; quiet = this.pending ? 0 : quiet + 1) {
      await new Promise((resolve) => setTimeout(resolve));
      // The guide asks for the editor's code, which comes to all in turn.
      await import('@/pages/workBench/policyTasks/insurance/insurance_detail_page');
    }
    // A step that has just opened completes itself.
    if (this.showStep()) await this.settle();
  }

  /** Opens the guide, which goes on with a proposal that was never saved. */
  async openGuide(map = {}): Promise<InsuranceGuidePageState> {
    this.guide = new InsuranceGuidePageState(newRoute(map), undefined);
    this.guide.attach();
    await this.untilOffered();
    return this.guide;
  }

  /** Until the guide shows the coverages of its risk, or of this one. */
  async untilOffered(riskcode?: string): Promise<void> {
    const isOffered = () => {
      const { riskKindList, proposalSaveReq } = this.guide!;
      const present = proposalSaveReq?.tmainQueryDetailRespDto?.riskcode;
      expect(riskKindList && present === (riskcode ?? present), 'the coverages').toBe(true);
    };
    await vi.waitFor(isOffered, { timeout: 30_000 });
    await this.settle();
  }

  /** Until the editor that was asked for is there; its code may have to come first. */
  async untilOpen(): Promise<void> {
    const isOpen = () => expect(this.page?.editor, 'the editor').toBeTruthy();
    await vi.waitFor(isOpen, { timeout: 30_000 });
    await this.settle();
  }

  /** Taps again where the guide still lacked an answer: on a busy machine one may be late. */
  async confirmGuide(): Promise<void> {
    const isOpening = () => {
      // While one tap is worked on, the guide takes no other.
      if (!this.page) this.guide!.onConfirm();
      expect(this.page, 'the editor').toBeTruthy();
    };
    await vi.waitFor(isOpening, { timeout: 30_000, interval: 500 });
    await this.untilOpen();
  }

  async openEditor(map: object): Promise<void> {
    const route = newRoute({ canEdit: true, ...map });
    this.guide = null;
    this.open.push(route);
    this.showEditor(route);
    await this.untilOpen();
  }

  /** Leaves the editor, or ends the application; what was entered stays on the phone. */
  async leave(): Promise<void> {
    this.open.pop()?.close();
    await this.settle();
  }

  async forgetEntries(): Promise<void> {
    await CacheManager.openOffline().clear(offlineBox);
  }

  async editFarmer(customerCode: string): Promise<HistoryCustomerQueryRespDto> {
    const farmer = await CustomerService.queryCustomerDetail(customerCode);
    this.inFarmer(farmer);
    await CustomerService.saveAppCustomerInfo(farmer);
    return farmer;
  }

  private push(screen: ScreenRoute): Promise<unknown> {
    const { props } = (screen.view as () => ReactElement<Props>)();
    // The view of a farmer shows what the register has.
    if ('coverages' in props) return Promise.resolve();
    this.open.push(screen);
    if (props.created) this.showEditor(screen, props.created);
    else if (props.farmer) this.chooseLand(screen, props as TargetChoice);
    else {
      const list = new CustomerListPageState(screen, props as FarmerChoice);
      this.waitFor(() => this.inFarmers(list));
    }
    return screen.closed;
  }

  private async chooseLand(screen: ScreenRoute, choice: TargetChoice): Promise<void> {
    const land = new LandSelectedPageState(screen, choice);
    await land.load();
    await this.inLand(land);
    // Nobody can go on without any land.
    const hasChosen = land.answer!.flatMap(({ parts }) => parts).some(land.isChosen);
    if (hasChosen) land.confirm();
    else RouterUtil.pop();
  }

  private showEditor(route: ScreenRoute, created?: NewProposal): void {
    const page = new InsuranceDetailPageState(route, created);
    const close = page.attach();
    this.page = page;
    route.closed.then(() => {
      this.closeStep();
      close();
      this.page = this.step = null;
    });
  }

  /** Tells whether another step is shown now. */
  private showStep(): boolean {
    const { page, step } = this;
    if (!page?.editor) return false;
    const Step = steps[page.step]!;
    if (step instanceof Step && step.props === page.editor) return false;
    this.closeStep();
    this.step = new Step(page.route, page.editor);
    this.closeStep = this.step.attach();
    return true;
  }
}

const jsonOf = (message: Request | Response): Promise<Fields> =>
  message
    .clone()
    .json()
    .catch(() => ({}));
