import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { CustomerType } from '@/model/workbench/policyTasks/customer/customer_type';
import { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { Alert } from '@/utils/alert';
import { oneAtATime } from '@/utils/one_at_a_time';
import { nameWithNumber } from '@/utils/two_people';
import { userAgrees } from '@/widgets/base/answer_to';
import { showLack } from '@/widgets/controls/show_lack';
import { EditorState } from '@/widgets/editors/editor_state';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { checkBankInfo, checkBaseInfo, checkTargets } from './customer_checks';
import { settleHolder } from './other_farmer';

const steps = [
  { title: '客户信息', check: checkBaseInfo },
  { title: '银行信息', check: checkBankInfo },
  { title: '标的信息', check: checkTargets },
];

const typeOf = (code: unknown) => (code === '1' ? CustomerType.person : CustomerType.enterprise);

const entriesOf = ({ customerCode, customerType }: Record<string, unknown>) =>
  customerCode
    ? new UnsavedEntries(HistoryCustomerQueryRespDto, 'farmer', String(customerCode))
    : new UnsavedEntries(
        HistoryCustomerQueryRespDto,
        `newFarmer${customerType}`,
        null,
        `farmerNew${customerType}`,
      );

export class CustomerMainPageState extends EditorState<HistoryCustomerQueryRespDto> {
  readonly steps = steps.map(({ title }) => title);
  step = 0;
  type = CustomerType.person;
  protected readonly entries = entriesOf(this.route.map);
  private readonly run = oneAtATime();
  private settling: Promise<boolean> | null = null;

  override initState(): void {
    const { customerCode, customerType, pageIndex } = this.route.map;
    if (customerCode) this.step = Number(pageIndex ?? 0);
    else this.type = typeOf(customerType);
    super.initState();
  }

  /** The one record that all steps change. */
  get farmer() {
    return this.answer;
  }

  protected formOf(farmer: HistoryCustomerQueryRespDto) {
    return farmer;
  }

  /** Another farmer may have been entered before the page was ended. */
  protected override async ask(): Promise<HistoryCustomerQueryRespDto | null> {
    const farmer = await super.ask();
    if (farmer && !(await settleHolder(farmer))) this.step = 0;
    return farmer;
  }

  protected async read(): Promise<HistoryCustomerQueryRespDto | null> {
    const { customerCode } = this.route.map;
    if (!customerCode) return HistoryCustomerQueryRespDto.of();
    const farmer = await CustomerService.queryCustomerDetail(String(customerCode));
    // Without a code it is an empty one, which would be saved over the farmer's own.
    if (farmer.rtnCode === null) return null;
    this.type = typeOf(farmer.customerBasicInfoDto?.customerType);
    return farmer;
  }

  /** The kind of target that the last step shows first. */
  get firstTab(): number {
    return Number(this.route.map.pageIndex_land ?? 0);
  }

  /** Nobody goes on while it is open whose data these are. */
  goTo = async (step: number): Promise<void> => {
    if (step === 0 || (await this.settle())) this.step = step;
    this.setState();
  };

  /** Who leaves a field by a tap on a step is asked once. */
  settle = (): Promise<boolean> => {
    this.settling ??= settleHolder(this.farmer!).finally(() => {
      this.settling = null;
      this.setState();
    });
    return this.settling;
  };

  /** Saves from the last step; before it the button leads on. */
  async next(): Promise<void> {
    if (this.step < steps.length - 1) await this.goTo(this.step + 1);
    else await this.run(() => this.save(this.farmer!));
  }

  private async save(farmer: HistoryCustomerQueryRespDto): Promise<void> {
    for (const [step, { check }] of steps.entries()) {
      const message = check(farmer);
      if (!message) continue;
      await this.goTo(step);
      showLack(message);
      return;
    }
    if (!(await this.mayReplace(farmer))) return this.goTo(0);
    const { certificates } = farmer;
    const { certificate } = farmer.customerBasicInfoDto!;
    farmer.certificates = [...certificates, certificate];
    const isSaved = await this.entries.save(() => CustomerService.saveAppCustomerInfo(farmer));
    // Without an answer it may be there.
    if (!isSaved && isSaved !== null) farmer.certificates = certificates;
    if (!isSaved) return;
    Alert('保存成功');
    await this.deleteFormer(farmer).finally(() => RouterUtil.pop(farmer));
  }

  /** Under another certificate the gateway makes another farmer, and keeps those before. */
  private async deleteFormer({
    certificates,
    customerBasicInfoDto: base,
  }: HistoryCustomerQueryRespDto): Promise<void> {
    for (const certificate of new Set(certificates)) {
      if (certificate === base!.certificate) continue;
      const row = await underOverlay(() => CustomerService.findRow(certificate).catch(() => null));
      if (!row) continue;
      const question =
        `“${base!.customerName}”已按更正后的证件登记，` +
        `原登记“${nameWithNumber([row.customerName, row.identifyNumber])}”仍在农户列表中。是否删除原登记？`;
      if (!(await userAgrees(question))) continue;
      if (await CustomerService.deleteCustomer(row.customerCode ?? '')) Alert('删除成功');
    }
  }

  /** The gateway tells farmers apart by their certificates: a save replaces whoever has this one. */
  private async mayReplace(farmer: HistoryCustomerQueryRespDto): Promise<boolean> {
    const base = farmer.customerBasicInfoDto!;
    if (farmer.certificates.includes(base.certificate)) return true;
    const holder = await CustomerService.findHolder(base);
    if (!holder) return holder === undefined;
    const question =
      `该证件已登记农户“${holder.customerName}”，保存可能替换其原有的银行账户和标的信息。是否继续保存？\n` +
      '如需保留原有信息，请选择“取消”，再点击“查询”带入。';
    return userAgrees(question);
  }
}
