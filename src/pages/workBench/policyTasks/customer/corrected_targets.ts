// What is corrected of a farmer's land or herds after it was chosen counts for the proposal, too.
import type { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';

/** A plot is known by its number, a herd by its first ear tag; what isn't found stays as it was. */
export function takeCorrections(chosen: CustomerTargetDto[], saved: CustomerTargetDto[]): void {
  for (const target of chosen) {
    const sameArea = saved.filter(({ administration }) => administration === target.administration);
    const { customerTargetPlantNoDtoList: land, customerForestTargetDtoList: forest } = target;
    replace(
      land,
      sameArea.flatMap((other) => other.customerTargetPlantNoDtoList ?? []),
      plotNo,
    );
    replace(
      forest,
      sameArea.flatMap((other) => other.customerForestTargetDtoList ?? []),
      plotNo,
    );
    replace([target], sameArea, firstTag);
  }
}

const plotNo = (plot: { areaPlotNo: string | null }) => plot.areaPlotNo;
const firstTag = (herd: CustomerTargetDto) => herd.customerTargetEarNoDtoList?.[0]?.startEarLab;

function replace<Part extends object>(
  chosen: Part[] | null,
  saved: Part[],
  keyOf: (part: Part) => string | null | undefined,
): void {
  for (const part of chosen ?? []) {
    const key = keyOf(part);
    const [found, ...others] = saved.filter((other) => key && keyOf(other) === key);
    if (found && others.length === 0) Object.assign(part, found);
  }
}
