import type { Reading } from '@/services/api/report_failure';
import { chosenSide } from '../base/answer_to';
import { readStored } from './read_stored';

interface Search<Row> {
  /** What it is, in the user's words. */
  kind: string;
  /** What a row has in common with what was sent, in the user's words. */
  facts: string;
  /** Where it would be; null, after a message, when that can't be had. A refusal is for the user to judge. */
  query: (reading: Reading) => Promise<Row[] | null>;
  isTwin: (row: Row) => boolean;
  numberOf: (row: Row) => string | null;
  /** What the user does if it is something else. */
  otherwise?: string;
}

/**
 * Something new that was sent without an answer may have arrived, and the next attempt would make it
 * twice. So this looks for it, and asks the user whether it is what was found. Gives the row that it has
 * become, undefined when there is none, and null when that can't be told yet.
 */
export async function findArrived<Row>(search: Search<Row>): Promise<Row | undefined | null> {
  const { kind, facts, query, isTwin, numberOf, otherwise = '另存新单' } = search;
  const rows = await readStored(
    (unread) => query({ unread }),
    `未能查询上次保存是否已成功。如果列表中没有这份${kind}，请选择“继续”；否则请选择“重试”，以免重复保存。`,
  );
  const twin = rows?.find(isTwin);
  if (!twin) return rows && undefined;
  const isSame = await chosenSide(
    `上次保存没有收到结果，但已有一份${facts}相同的${kind}：\n${numberOf(twin)}\n是同一份吗？`,
    { title: `${kind}可能已保存`, leftTitle: otherwise, rightTitle: '是同一份' },
  );
  return isSame === null ? null : isSame ? twin : undefined;
}
