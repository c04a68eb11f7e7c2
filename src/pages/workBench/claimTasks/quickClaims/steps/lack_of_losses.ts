import type { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { isLivestock, isPlanting } from '@/model/workbench/claimTasks/risk_class';
import { insuredThings } from '../../money/dues';
import type { QuickClaimEditor } from './quick_claim_editor';

/** The first thing that the second step still lacks, for the user to read; empty when it is complete. */
export function lackOfLosses({ quickClaim, task }: QuickClaimEditor): string {
  const households = quickClaim.prplQuickHouseHoldDtos ?? [];
  const losses = quickClaim.prplQuickLossDtos ?? [];
  if (households.length === 0) return '请添加收益户信息';
  const lack = firstLack(households, (household, n) =>
    lackOfHousehold(household, n, task.riskcode),
  );
  if (lack) return lack;
  if (isPlanting(task.riskcode) && !quickClaim.prplQuickClaimDto?.growthphase)
    return '请输入生长期';
  const isOutdated = (quickClaim.lossesOf ?? insuredThings(losses)) !== insuredThings(households);
  if (losses.length === 0 || isOutdated) return '请先计算赔付标的信息';
  return firstLack(losses, lackOfLoss);
}

function lackOfHousehold(
  household: PrplvirturlitemDto,
  n: number,
  riskcode: string | null,
): string {
  if (!household.familyname) return `请选择第${n}个分户的被保人`;
  const { lossamount, residualinsurance } = household;
  const numbers = {
    ...(isLivestock(riskcode)
      ? { 死亡数量: household.deathquantity, 扑杀数量: household.killquantity }
      : {
          受灾面积: household.disasterarea,
          成灾面积: household.affectedarea,
          绝产面积: household.noproductionarea,
        }),
    赔偿数量: household.lossquantity,
    赔偿金额: lossamount,
    损失程度: household.lossdegree || null,
  };
  const missing = Object.entries(numbers).find(([, value]) => value === null);
  if (missing) return `请输入第${n}个分户的${missing[0]}`;
  return lossamount! > (residualinsurance ?? 0) ? `第${n}个分户的赔付金额不能大于剩余保额` : '';
}

function lackOfLoss({ sumloss, claimrate, sumrealpay }: PrpllossDto, n: number): string {
  if (!sumloss) return `请输入第${n}个赔付标的的核定损失`;
  if (!claimrate) return `请输入第${n}个赔付标的的赔付比例`;
  return sumrealpay ? '' : `第${n}个赔付标的的赔偿金额不可为0`;
}

function firstLack<Line>(lines: Line[], lackOf: (line: Line, n: number) => string): string {
  for (const [index, line] of lines.entries()) {
    const lack = lackOf(line, index + 1);
    if (lack) return lack;
  }
  return '';
}
