// The ear tags of the herds that a proposal insures: none may stand there twice.
import type {
  CustomerListRespDto,
  TargetGroup,
} from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';

/** Each range as its numbers; the one of a range with a single number stands there once. */
const rangesOf = (groups: TargetGroup[]): string[][] =>
  groups
    .flatMap(({ targets }) => targets)
    .flatMap((target) => target.customerTargetEarNoDtoList ?? [])
    .map(({ startEarLab, endEarLab }) =>
      [...new Set([startEarLab, endEarLab])].filter((tag): tag is string => !!tag),
    );

/** Why herds can't be insured beside those of other farmers; null when they can. */
export function clashOfEarTags(
  groups: TargetGroup[],
  others: CustomerListRespDto[],
): string | null {
  const tags = rangesOf(groups).flat();
  const repeated = tags.find((tag, index) => tags.indexOf(tag) < index);
  if (repeated) return `耳标号 ${repeated} 在当前农户中重复`;

  const holders = new Map<string, string>();
  for (const { customerName, targetGroups } of others) {
    for (const tag of rangesOf(targetGroups ?? []).flat()) holders.set(tag, customerName ?? '');
  }
  const taken = tags.find((tag) => holders.has(tag));
  return taken ? `耳标号 ${taken} 已经被${holders.get(taken)}选择了` : null;
}
