import { RouterUtil } from '@/controller/router/router_util';
import type { AdministrationModel } from '@/model/common/administration_model';
import { QueryAreaReq } from '@/model/common/query_area_resp';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import {
  type Choosable,
  CustomerTargetDto,
} from '@/model/workbench/policyTasks/customer/customer_target_dto';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { AnswerState } from '@/provider/answer_state';
import { QueryAreaService } from '@/services/common/query_area_service';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { findAgain } from './corrected_targets';
import { editFarmer } from './edit_farmer';

export interface TargetChoice {
  farmer: CustomerListRespDto;
  /** That of the proposal. */
  templateCode: string;
  /** Where the proposal insures: a town, or a village of it. */
  area?: AdministrationModel;
  /** What was chosen before. */
  chosen: CustomerTargetDto[];
  /** Told what the user has saved of the farmer on the way. */
  onSaved?: (farmer: HistoryCustomerQueryRespDto) => Promise<void>;
}

const tabs: Record<string, number> = { T02: 1, T03: 2 };

/** Its answer is what the farmer can insure on this proposal. */
export class LandSelectedPageState extends AnswerState<CustomerTargetDto[], TargetChoice> {
  private chosen = new Set<Choosable>();

  protected override async ask(): Promise<CustomerTargetDto[] | null> {
    const targets = await this.readTargets().catch(() => null);
    const found = findAgain(this.props.chosen, targets ?? []);
    this.chosen = new Set(found.filter((part) => part !== undefined));
    if (targets && found.includes(undefined)) Alert('原选的部分标的已更改，请重新选择');
    return targets;
  }

  /** Another one once the farmer's certificate is corrected on the way. */
  private get customerCode(): string {
    return this.props.farmer.customerCode ?? '';
  }

  private async readTargets(): Promise<CustomerTargetDto[] | null> {
    const { templateCode, area } = this.props;
    const kind = templateCode === TemplateCode.greenhouses ? TemplateCode.land : templateCode;
    // Who has insured something before can't have nothing now.
    const otherwise = this.props.chosen.length > 0 ? null : [];
    const all = (await CustomerService.queryCustomerTargetInfo(this.customerCode)) ?? otherwise;
    const targets = all?.filter((target) => target.templateCode === kind) ?? null;
    const village = area?.administration5;
    if (!targets || village) {
      return targets?.filter((target) => target.administration5 === village) ?? null;
    }
    const town = area?.administration4 ?? null;
    const query = QueryAreaReq.with({ codeType: 'Administration5', upperCode: town });
    const { areaList } = (await QueryAreaService.queryAreaInfo(query)) ?? {};
    const villages = areaList?.map(({ codeCode }) => codeCode) ?? [];
    return targets.filter(
      ({ administration4, administration5 }) =>
        administration4 === town || villages.includes(administration5),
    );
  }

  isChosen = (part: Choosable) => this.chosen.has(part);

  toggle(part: Choosable): void {
    if (!this.chosen.delete(part)) this.chosen.add(part);
    this.setState();
  }

  confirm(): void {
    if (this.chosen.size === 0) return void Alert('请选择地块');
    const isHerd = this.props.templateCode === TemplateCode.herds;
    RouterUtil.pop(isHerd ? [...this.chosen] : this.answer?.map((target) => this.copyOf(target)));
  }

  /** The target with only its chosen plots. */
  private copyOf(target: CustomerTargetDto): CustomerTargetDto {
    const { templateCode } = this.props;
    const copy = CustomerTargetDto.fromJson(target.toJson());
    const keep = <Part extends Choosable>(parts: Part[] | null) =>
      (parts ?? []).filter(this.isChosen);
    return assign(copy, {
      templateCode,
      customerForestTargetDtoList: keep(target.customerForestTargetDtoList),
      customerTargetPlantNoDtoList: keep(target.customerTargetPlantNoDtoList),
    });
  }

  async add(): Promise<void> {
    const { templateCode } = this.props;
    const saved = await editFarmer({
      customerCode: this.customerCode,
      pageIndex: 2,
      pageIndex_land: tabs[templateCode] ?? 0,
    });
    if (!saved) return;
    // Who is chosen next has what was corrected.
    await this.props.onSaved?.(saved);
    await this.load();
  }
}
