// Sends an adjustment, also when its payments are entered by another method than before.
//
// The gateway drops the payments that it has as soon as it hears of another method, and gets the new ones
// with the save that follows. Should that be refused, it gets the old ones back. Until it has either, the
// phone keeps them, so that the next opening finds them where the gateway has none.
import { CacheManager, unsavedPrefix } from '@/controller/cache/cache_manager';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { Operation } from '@/model/workbench/claimTasks/task_codes';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';

const box = CacheManager.openOffline();

const keyOf = (claimno: string | null) => `${unsavedPrefix}payments${claimno}`;

const keepPayments = ({ claimno, paymententrymethod, payments }: SaveAdjustmentReqDto) =>
  box.save(keyOf(claimno), structuredClone({ paymententrymethod, payments }));

/** What the gateway had before it may have dropped it; null when it has all that it should have. */
export async function keptPayments(claimno: string | null) {
  const kept = await box.get<Pick<SaveAdjustmentReqDto, 'paymententrymethod' | 'payments'>>(
    keyOf(claimno),
  );
  const payments = kept?.payments?.map((copy) => PrplclaimpaymentDto.revive(copy)) ?? [];
  return kept && { ...kept, payments };
}

export const forgetPayments = (claimno: string | null) => box.delete(keyOf(claimno));

/** `stored` is what the gateway has. Tells whether it was accepted; null when nobody knows. */
export async function sendAdjustment(
  request: SaveAdjustmentReqDto,
  stored: SaveAdjustmentReqDto,
): Promise<boolean | null> {
  const { claimno, paymententrymethod: method } = request;
  const isUnsure = (await keptPayments(claimno)) !== null;
  const isOther = isUnsure || method !== stored.paymententrymethod;
  // Who saves none wants the old ones to go.
  if (isOther && !isUnsure && request.payments?.length) await keepPayments(stored);
  const isTold = isOther && (await AdjustmentService.switchPayType(request));
  const isAccepted = await save(request);
  if (isAccepted === null) return null;
  const mayHaveDropped = !isAccepted && (isTold || isUnsure);
  if (!mayHaveDropped || (await putBack(stored))) await forgetPayments(claimno);
  return isAccepted;
}

async function save(request: SaveAdjustmentReqDto): Promise<boolean | null> {
  const { rtnCode } = await AdjustmentService.saveAdjustment(request);
  return rtnCode ? rtnCode === '0000' : null;
}

async function putBack(stored: SaveAdjustmentReqDto): Promise<boolean | null> {
  const draft = { ...structuredClone(stored), operateType: Operation.draft };
  const request = SaveAdjustmentReqDto.revive(draft);
  const isTold = await AdjustmentService.switchPayType(request);
  return isTold && (!stored.payments?.length || save(request));
}
