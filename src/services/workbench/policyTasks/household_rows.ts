// The households of a proposal as the gateway takes them: a row for each thing that is insured.
import { lastAdministration } from '@/model/common/administration_model';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import {
  type CustomerTargetDto,
  CustomerTargetEarNoDto,
} from '@/model/workbench/policyTasks/customer/customer_target_dto';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { SaveRedis } from '@/model/workbench/policyTasks/proposal/save_redis_req';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';

export function householdRows(main: PrpTmain, households: CustomerListRespDto[]): SaveRedis[] {
  const families = new Map<string, string>();
  return inOrder(households).flatMap((household, index) => {
    const { identifyNumber, targetGroups } = household;
    const identity = identifyNumber ?? '';
    // Somebody who was chosen twice is one family.
    if (!families.has(identity)) families.set(identity, String(index + 1));
    const shared = {
      bankName: household.openBank ?? '',
      cardNumber: household.accountNum ?? '',
      contactWay: household.phoneNumber ?? '',
      identifyNumber: identity,
      insuredName: household.customerName ?? '',
      identifytype: household.identifyType ?? '',
      policyPoorFarmerFlag: '1',
      familyNo: families.get(identity)!,
      adminstration: lastAdministration(main),
    };
    const isGreenhouse = main.templatecode === TemplateCode.greenhouses;
    const groups = (targetGroups ?? []).slice(0, isGreenhouse ? undefined : 1);
    return groups.flatMap(({ name, targets }) => {
      const ofGroup = isGreenhouse
        ? { itemName: name.split('-').slice(1).join('-') }
        : { itemName: 'itemName', crossRegionalCode: regionCode(main, households, targets) };
      return targets.flatMap((target) =>
        targetRows(target).map((row) => SaveRedis.with({ ...shared, ...ofGroup, ...row })),
      );
    });
  });
}

/** Those that are stored keep their order. The others come after them, the one chosen last last. */
export const inOrder = (households: CustomerListRespDto[]) => [
  ...households.filter(({ itemCode }) => itemCode),
  ...households.filter(({ itemCode }) => !itemCode).toReversed(),
];

/** Marks a household whose targets lie in several villages, where the proposal names none. */
function regionCode(
  main: PrpTmain,
  households: CustomerListRespDto[],
  targets: CustomerTargetDto[],
): string | null {
  // A target of which no plot was chosen comes along, but isn't insured.
  const insured = targets.filter(({ parts }) => parts.length > 0);
  const villages = new Set(insured.map(({ administration5 }) => administration5 ?? ''));
  return !main.administration5 && households.length > 1 && villages.size > 1 ? '05' : null;
}

function targetRows(target: CustomerTargetDto): Partial<SaveRedis>[] {
  switch (target.templateCode) {
    case TemplateCode.land:
    case TemplateCode.greenhouses:
      return (target.customerTargetPlantNoDtoList ?? []).map((plot, index) => ({
        areaPlotName: plot.areaPlotName,
        areaPlotAcreage: plot.areaPlotacreage,
        areaPlotInsureAcreage: plot.areaPlotacreage,
        totalInsureAcreage: plot.areaPlotacreage,
        areaPlotNo: plot.areaPlotNo ?? '',
        calculateUnit: plot.unit,
        areaPlotNumber: String(index + 1),
        groupName: plot.groupName ?? '',
      }));
    case TemplateCode.herds: {
      const ranges = target.customerTargetEarNoDtoList ?? [];
      // A herd without ear tags is insured like any other.
      const rows = ranges.length > 0 ? ranges : [new CustomerTargetEarNoDto()];
      return rows.map(({ startEarLab, endEarLab }) => ({
        breedAddress: target.breedAddress,
        batchNumber: `${startEarLab ?? ''}-${endEarLab ?? ''}`,
        calculateUnit: target.unit,
        // That of the whole herd, however many ranges it has.
        quantity: target.quantityNumber,
        age: target.animalAge,
        breedWay: target.breedType,
        groupName: target.groupName ?? '',
      }));
    }
    default:
      return (target.customerForestTargetDtoList ?? []).map((plot, index) => ({
        forestNumber: plot.forestCertificate,
        forestAcreage: plot.forestArea,
        forestPowerNumber: plot.forestPowerNumber,
        areaPlotNo: plot.areaPlotNo,
        calculateUnit: plot.unit,
        areaPlotName: plot.areaPlotName,
        quantity: plot.areaPlotacreage,
        areaPlotInsureAcreage: plot.areaPlotacreage,
        totalInsureAcreage: plot.areaPlotacreage,
        groupName: plot.groupName ?? '',
        areaPlotNumber: String(index + 1),
      }));
  }
}
