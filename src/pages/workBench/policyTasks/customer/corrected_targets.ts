// What is corrected of a farmer's land or herds after it was chosen counts for the proposal, too.
import type { TargetGroup } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type {
  Choosable,
  CustomerTargetDto,
} from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';

/**
 * For each chosen part the one that the farmer has now: it is unchanged, or the only one in its area with its
 * number. Undefined for any other, which has to be chosen again.
 */
export function findAgain(
  chosen: CustomerTargetDto[],
  present: CustomerTargetDto[],
): (Choosable | undefined)[] {
  const all = present.flatMap(listed);
  const left = new Set(all);
  return chosen.flatMap(listed).map(({ text, number, place }) => {
    const there = all.filter((other) => other.place === place);
    const alike = there.filter((other) => number && other.number === number);
    const found =
      there.find((other) => left.has(other) && other.text === text) ??
      (alike.length === 1 ? alike[0] : undefined);
    return found && left.delete(found) ? found.part : undefined;
  });
}

function listed({ templateCode, administration4, administration5, parts }: CustomerTargetDto) {
  // Greenhouses are registered as land.
  const kind = templateCode === TemplateCode.greenhouses ? TemplateCode.land : templateCode;
  return parts.map((part) => ({
    part,
    text: JSON.stringify(part),
    number:
      'breedAddress' in part ? part.customerTargetEarNoDtoList?.[0]?.startEarLab : part.areaPlotNo,
    place: [kind, administration4, administration5].join(),
  }));
}

/** Brings what was chosen up to date. Where one of them has to be chosen again, nothing is chosen until then. */
export function correctTargets(group: TargetGroup, present: CustomerTargetDto[]): void {
  const found = findAgain(group.targets, present);
  for (const [index, part] of group.targets.flatMap(({ parts }) => parts).entries()) {
    Object.assign(part, found[index]);
  }
  if (!found.includes(undefined)) return;
  group.outdated = group.targets;
  group.targets = [];
}
