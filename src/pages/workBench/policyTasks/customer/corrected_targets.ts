// What is corrected of a farmer's land or herds after it was chosen counts for the proposal, too.
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { assign } from '@/utils/assign';
import { sourceOf } from '@/utils/filled_in';

/**
 * The chosen targets as the farmer has them now. None when one of them isn't found any more: nobody can tell what
 * has become of it, so they have to be chosen again.
 */
export function takeCorrections(
  chosen: CustomerTargetDto[],
  saved: CustomerTargetDto[],
): CustomerTargetDto[] {
  for (const target of saved) {
    // Only what was read from JSON tells its present area.
    target.administration = CustomerTargetDto.fromJson(target.toJson()).administration;
  }
  const areThere = chosen.every((target) => {
    const there = saved.filter(({ administration }) => administration === target.administration);
    if (target.templateCode === TemplateCode.herds) {
      return correct([target], there, (herd) => herd.customerTargetEarNoDtoList?.[0]?.startEarLab);
    }
    const { customerTargetPlantNoDtoList: land, customerForestTargetDtoList: forest } = target;
    const plots = there.flatMap((other) => other.customerTargetPlantNoDtoList ?? []);
    const woods = there.flatMap((other) => other.customerForestTargetDtoList ?? []);
    return correct(land, plots, plotNo) && correct(forest, woods, plotNo);
  });
  return areThere ? chosen : [];
}

const plotNo = ({ areaPlotNo }: { areaPlotNo: string | null }) => areaPlotNo;

/** What a plot is like beside its number, which may be corrected. */
const withoutNumber = (part: object) =>
  JSON.stringify(part, (key, value) => (key === 'areaPlotNo' ? undefined : value));

const onlyOne = <Part>([first, ...others]: Part[]) => (others.length === 0 ? first : undefined);

/**
 * Brings parts up to date: each is what the farmer's editor has made of it, or has its number, or all but that. False
 * when one isn't there any more.
 */
function correct<Part extends object>(
  parts: Part[] | null,
  saved: Part[],
  numberOf: (part: Part) => unknown,
): boolean {
  return (parts ?? []).every((part) => {
    const [text, number] = [JSON.stringify(part), numberOf(part)];
    const found =
      saved.find((other) => sourceOf(other, 'read') === text) ??
      // Rows of the same farmer share their targets: another one has brought it up to date.
      saved.find((other) => JSON.stringify(other) === text) ??
      onlyOne(saved.filter((other) => number && numberOf(other) === number)) ??
      onlyOne(saved.filter((other) => withoutNumber(other) === withoutNumber(part)));
    if (!found) return false;
    saved.splice(saved.indexOf(found), 1);
    assign(part, found);
    return true;
  });
}
