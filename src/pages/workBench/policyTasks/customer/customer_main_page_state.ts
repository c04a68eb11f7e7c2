import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { CustomerType } from '@/model/workbench/policyTasks/customer/customer_type';
import {
  CustomerBankInfoDto,
  CustomerBasicInfoDto,
  HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { Alert } from '@/utils/alert';
import { oneAtATime } from '@/utils/one_at_a_time';
import { StringExt } from '@/utils/string_ext';
import { userAgrees } from '@/widgets/base/answer_to';
import { EditorState } from '@/widgets/base/editor_state';
import { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { showLack } from '@/widgets/controls/show_lack';
import { checkBankInfo, checkBaseInfo, checkTargets } from './customer_checks';
import { noteHolder, separateFarmers } from './other_farmer';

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

const newFarmer = () =>
  HistoryCustomerQueryRespDto.with({
    customerBasicInfoDto: new CustomerBasicInfoDto(),
    customerBankInfoDto: new CustomerBankInfoDto(),
    customerTargetDtos: [],
  });

export class CustomerMainPageState extends EditorState<HistoryCustomerQueryRespDto> {
  readonly steps = steps.map(({ title }) => title);
  step = 0;
  type = CustomerType.person;
  protected readonly entries = entriesOf(this.route.map);
  private readonly run = oneAtATime();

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
    if (farmer && !(await separateFarmers(farmer))) this.step = 0;
    return farmer;
  }

  protected async read(): Promise<HistoryCustomerQueryRespDto | null> {
    const { customerCode } = this.route.map;
    if (!customerCode) return newFarmer();
    const farmer = await CustomerService.queryCustomerDetail(String(customerCode));
    // Without a code it is an empty one, which would be saved over the farmer's own.
    if (farmer.rtnCode === null) return null;
    this.type = typeOf(farmer.customerBasicInfoDto?.customerType);
    noteHolder(farmer);
    return farmer;
  }

  /** The kind of target that the last step shows first. */
  get firstTab(): number {
    return Number(this.route.map.pageIndex_land ?? 0);
  }

  goTo = (step: number): void => {
    const isLeaving = this.farmer && this.step === 0 && step > 0;
    this.step = step;
    this.setState();
    if (isLeaving) this.separate();
  };

  private async separate(): Promise<void> {
    if (!(await separateFarmers(this.farmer!))) this.step = 0;
    this.setState();
  }

  /** Saves from the last step; before it the button leads on. */
  async next(): Promise<void> {
    if (this.step < steps.length - 1) this.goTo(this.step + 1);
    else await this.run(() => this.save(this.farmer!));
  }

  private async save(farmer: HistoryCustomerQueryRespDto): Promise<void> {
    for (const [step, { check }] of steps.entries()) {
      const message = check(farmer);
      if (!message) continue;
      this.goTo(step);
      showLack(message);
      return;
    }
    const { sentCertificate } = this;
    if (!(await this.mayReplace(farmer))) return void this.goTo(0);
    if (!(await this.entries.save(() => CustomerService.saveAppCustomerInfo(farmer)))) return;
    Alert('保存成功');
    await this.deleteFormer(farmer, sentCertificate).finally(() => RouterUtil.pop(farmer));
  }

  /** What an earlier save of this farmer without an answer has sent: it may have arrived. */
  private get sentCertificate() {
    const sent = this.entries.unanswered();
    if (sent?.predecessors !== this.farmer!.predecessors) return null;
    return sent?.customerBasicInfoDto?.certificate ?? null;
  }

  /** Under another certificate the gateway makes another farmer, and keeps those before. */
  private async deleteFormer(
    { knownCertificate, customerBasicInfoDto: base }: HistoryCustomerQueryRespDto,
    sentCertificate: string | null,
  ): Promise<void> {
    const { customerName, certificate } = base!;
    if (knownCertificate !== certificate) await this.offerDeletion(knownCertificate);
    // That may be somebody else's, who was entered before or has it by right.
    if (![certificate, knownCertificate].includes(sentCertificate))
      await this.offerDeletion(sentCertificate, customerName);
  }

  private async offerDeletion(certificate: string | null, name?: string | null): Promise<void> {
    if (!certificate) return;
    const find = () => CustomerService.findCode(certificate, name).catch(() => null);
    const code = await underOverlay(find);
    if (!code) return;
    const number = StringExt.certificateNumberForDesensitization(certificate.split(' ')[1]);
    const question =
      `“${this.farmer!.customerBasicInfoDto!.customerName}”已按更正后的证件登记，` +
      `原证件（${number}）的登记仍在农户列表中。是否删除原登记？`;
    if ((await userAgrees(question)) && (await CustomerService.deleteCustomer(code)))
      Alert('删除成功');
  }

  /** The gateway tells farmers apart by their certificates: a save replaces whoever has this one. */
  private async mayReplace(farmer: HistoryCustomerQueryRespDto): Promise<boolean> {
    const base = farmer.customerBasicInfoDto!;
    const { knownCertificate } = farmer;
    if ([knownCertificate, this.sentCertificate].includes(base.certificate)) return true;
    const holder = await CustomerService.findHolder(base);
    if (!holder) return holder === undefined;
    const question =
      `该证件已登记农户“${holder.customerName}”，保存可能替换其原有的银行账户和标的信息。是否继续保存？\n` +
      '如需保留原有信息，请选择“取消”，再点击“查询”带入。';
    return userAgrees(question);
  }
}
