import { RouterUtil } from '@/controller/router/router_util';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';

/** What was read off a resident identity card. Days are like "2038-06-20", or "长期". */
type PhotographedCard = Partial<
  Record<'name' | 'idCardNumber' | 'sex' | 'startDate' | 'endDate', string | null>
>;

/** Lets the user photograph an identity card; nothing when the user leaves without it. */
export async function photographCard(): Promise<PhotographedCard | undefined> {
  const card = (await RouterUtil.navigateTo('/customer_ocr/')) as PhotographedCard | undefined;
  LogUtil.get().debug(`OCR识别信息==${printable(card)}`);
  const day = (text?: string | null) => text?.replaceAll('.', '-') ?? null;
  return card && { ...card, startDate: day(card.startDate), endDate: day(card.endDate) };
}
