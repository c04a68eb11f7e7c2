import { chosenSide } from '@/widgets/base/answer_to';

/**
 * Who enters another name into a record that is kept may correct it, or go on with the next farmer, who must
 * not get what belongs to the first one. Null when the user leaves that open.
 */
export const isNextApplicant = (
  before: string | null,
  now: string | null,
): Promise<boolean | null> =>
  chosenSide(`已保存的投保人是“${before}”。\n“${now}”是另一位投保人吗？`, {
    title: '投保人已更改',
    leftTitle: '更正姓名',
    rightTitle: '另一位投保人',
  });
