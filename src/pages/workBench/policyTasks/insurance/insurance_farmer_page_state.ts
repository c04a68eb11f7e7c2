import type { TargetGroup } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { HouseholdDetailRespDto } from '@/model/workbench/policyTasks/insurance/household_detail_resp_dto';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { fillName } from '@/services/common/fill_name';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { safeStr } from '@/utils/json_analytic';

/** Targets under one title: some herds, or one target with its plots. */
export interface Insured {
  title: string | null;
  targets: CustomerTargetDto[];
}

/** A household with its bank account and what it insures, to be read. */
export abstract class HouseholdState<Props = void> extends ScreenState<Props> {
  household = new HouseholdDetailRespDto();

  abstract get insured(): Insured[];
  protected abstract load(): Promise<HouseholdDetailRespDto>;

  override async initState(): Promise<void> {
    const household = await this.load();
    const base = household.householdBasicRespDto;
    if (base) {
      await fillName(base, 'nationality', 'nationalityName', DataDictionaryType.nationality);
      if (!base.sexName) await fillName(base, 'sex', 'sexName', DataDictionaryType.sex);
    }
    this.household = household;
    this.setState();
  }
}

/** A household that the gateway keeps with its proposal. */
export class StoredHouseholdState extends HouseholdState {
  override get insured(): Insured[] {
    const title = safeStr(this.route.map.itemName);
    return [{ title, targets: this.household.householdTargetRespDto ?? [] }];
  }

  protected override load() {
    return ProposalQueries.queryAppHouseHoldDetailInfo(this.route.map);
  }
}

export interface ChosenFarmer {
  customerCode: string;
  /** The names of what the proposal insures. */
  coverages: string;
  targetGroups: TargetGroup[] | null;
}

/** A household that was chosen from the farmer register, and isn't saved yet. */
export class ChosenFarmerState extends HouseholdState<ChosenFarmer> {
  override get insured(): Insured[] {
    const { coverages, targetGroups } = this.props;
    return (targetGroups ?? []).flatMap(({ name, targets }) =>
      targets.map((target) => ({
        title: target.templateCode === TemplateCode.greenhouses ? name : coverages,
        targets: [target],
      })),
    );
  }

  protected override async load() {
    const farmer = await CustomerService.queryCustomerDetail(this.props.customerCode);
    return HouseholdDetailRespDto.fromJson(farmer.toJson(), { flag: 2 });
  }
}
