// The screens on which a proposal is entered, as states without any markup.
import type { ReactElement } from 'react';
import { expect, vi } from 'vitest';
import { CacheManager, offlineBox } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import type { ScreenRoute } from '@/controller/router/screen_route';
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
import { netUtils } from '@/services/api/net_utils';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { LogUtil } from '@/utils/log_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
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
  /** What the user does in the list of farmers that opens next. */
  inFarmers: (list: CustomerListPageState) => Promise<void> = async () => {};
  /** What the user takes of a farmer's land. */
  inLand: (land: LandSelectedPageState) => void = () => {};
  /** What the user changes of a farmer. */
  inFarmer: (farmer: HistoryCustomerQueryRespDto) => void = () => {};
  private readonly open: ScreenRoute[] = [];
  private closeStep = () => {};
  private pending = 0;

  /** The user says yes to every question. */
  constructor() {
    vi.spyOn(LogUtil.get(), 'info').mockReturnValue();
    vi.spyOn(LogUtil.get(), 'debug').mockReturnValue();
    const { fetch } = netUtils;
    vi.spyOn(netUtils, 'fetch').mockImplementation(async (...request) => {
      this.pending++;
      return fetch(...request).finally(() => this.pending--);
    });
    vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation(async (_, yes) => yes());
    vi.spyOn(RouterUtil, 'push').mockImplementation((screen) => this.push(screen));
    vi.spyOn(RouterUtil, 'pop').mockImplementation((result) => this.open.pop()?.close(result));
    vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation((_, { customerCode }) =>
      this.editFarmer(String(customerCode)),
    );
  }

  /** Until nothing happens any more. */
  async settle(): Promise<void> {
    for (let quiet = 0; quiet < 3; quiet = this.pending ? 0 : quiet + 1) {
      await new Promise((resolve) => setTimeout(resolve));
    }
    this.showStep();
  }

  /** Opens the guide, which goes on with a proposal that was never saved. */
  async openGuide(map = {}): Promise<InsuranceGuidePageState> {
    const guide = new InsuranceGuidePageState(newRoute(map), undefined);
    guide.attach();
    await this.settle();
    return guide;
  }

  /** Until the editor that was asked for is there; its code may have to come first. */
  async untilOpen(): Promise<void> {
    await vi.waitFor(() => expect(this.page?.editor).toBeTruthy());
    await this.settle();
  }

  async openEditor(map: object): Promise<void> {
    const route = newRoute({ canEdit: true, ...map });
    this.open.push(route);
    this.showEditor(route);
    await this.untilOpen();
  }

  /** Ends the application; what was entered stays on the phone. */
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
    this.open.push(screen);
    if (props.created) this.showEditor(screen, props.created);
    else if (props.customerCode) this.chooseLand(screen, props as TargetChoice);
    else this.inFarmers(new CustomerListPageState(screen, props as FarmerChoice));
    return screen.closed;
  }

  private async chooseLand(screen: ScreenRoute, choice: TargetChoice): Promise<void> {
    const land = new LandSelectedPageState(screen, choice);
    await land.load();
    this.inLand(land);
    land.confirm();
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

  private showStep(): void {
    const { page, step } = this;
    if (!page?.editor) return;
    const Step = steps[page.step]!;
    if (step instanceof Step && step.props === page.editor) return;
    this.closeStep();
    this.step = new Step(page.route, page.editor);
    this.closeStep = this.step.attach();
  }
}
