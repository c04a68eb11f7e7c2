// What is corrected of a farmer's land or herds after it was chosen counts for the proposal, too.
import {
  type CustomerForestTargetDto,
  type CustomerPlantTargetDto,
  CustomerTargetDto,
} from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { assign } from '@/utils/assign';

type Plot = CustomerPlantTargetDto | CustomerForestTargetDto;

/** The chosen targets as the farmer has them now, without what is gone. */
export function takeCorrections(
  chosen: CustomerTargetDto[],
  saved: CustomerTargetDto[],
): CustomerTargetDto[] {
  // Only what was read from JSON tells its present area.
  const present = saved.map((target) => CustomerTargetDto.fromJson(target.toJson()));
  return chosen.filter((target) => {
    const there = present.filter(({ administration }) => administration === target.administration);
    if (target.templateCode === TemplateCode.herds) {
      const herds = there.filter(({ templateCode }) => templateCode === TemplateCode.herds);
      return correct(target, herds, firstTag, herd);
    }
    const { customerTargetPlantNoDtoList: land, customerForestTargetDtoList: forest } = target;
    const plots = there.flatMap((other) => other.customerTargetPlantNoDtoList ?? []);
    const woods = there.flatMap((other) => other.customerForestTargetDtoList ?? []);
    assign(target, {
      customerTargetPlantNoDtoList: land?.filter((part) => correct(part, plots, plotNo, plot)),
      customerForestTargetDtoList: forest?.filter((part) => correct(part, woods, plotNo, plot)),
    });
    return true;
  });
}

/**
 * Brings a part up to date, which may have got another number, or anything else but that. False when the
 * farmer doesn't have it any more.
 */
function correct<Part extends object>(
  part: Part,
  saved: Part[],
  numberOf: (part: Part) => unknown,
  othersOf: (part: Part) => unknown[],
): boolean {
  const number = numberOf(part);
  const textOf = (other: Part) => JSON.stringify(othersOf(other));
  const found =
    onlyOne(saved.filter((other) => textOf(other) === textOf(part))) ??
    onlyOne(saved.filter((other) => number && numberOf(other) === number));
  if (found) assign(part, found);
  return found !== undefined;
}

const onlyOne = <Part>([first, ...others]: Part[]) => (others.length === 0 ? first : undefined);

const plotNo = (part: Plot) => part.areaPlotNo;
const plot = (part: Plot) => [part.areaPlotName, part.areaPlotacreage, part.unit, part.groupName];

const firstTag = ({ customerTargetEarNoDtoList: tags }: CustomerTargetDto) =>
  tags?.[0]?.startEarLab;
const herd = ({ breedAddress, groupName, quantityNumber, animalAge }: CustomerTargetDto) => [
  breedAddress,
  groupName,
  quantityNumber,
  animalAge,
];
