// Reading a large reply of the gateway into records, beside `JSON.parse` alone.
import { integer, JsonRecord, listOf, number, strict, text, truth } from '@/model/json_record';
import { parseJson } from '@/platform/http';
import type { Row } from '../row';
import { shortest } from '../shortest';

class Plot extends JsonRecord({
  code: text,
  name: text,
  area: number,
  insured: truth,
  village: strict(text),
}) {}

class Farmer extends JsonRecord({
  customerCode: text,
  name: text.or('customerName'),
  identifynumber: text,
  mobile: strict(text),
  address: text,
  households: integer,
  sumquantity: number,
  remark: text,
  plots: listOf(() => Plot),
}) {}

class Reply extends JsonRecord({ rtnCode: text, content: listOf(() => Farmer) }) {}

const farmer = (index: number) => ({
  customerCode: `C${index}`,
  name: '张桂兰',
  identifynumber: '320832196505174321',
  mobile: '15996187045',
  address: '江苏省淮安市泽安县稻香镇前进村三组',
  households: 1,
  sumquantity: 12.35,
  remark: '',
  plots: [1, 2, 3].map((plot) => ({
    code: `${index}-${plot}`,
    name: `东大田${plot}号`,
    area: 4.12,
    insured: true,
    village: '前进村',
  })),
});

export default async function measureRecords(): Promise<Row[]> {
  const json = JSON.stringify({
    rtnCode: '0000',
    content: Array.from({ length: 5000 }, (_, i) => farmer(i)),
  });
  const beside = await shortest(15, () => JSON.parse(json));
  const measured = await shortest(15, () => Reply.fromJson(parseJson(json)));
  return [{ what: 'JSON to records', measured, beside, atMost: 4 * beside }];
}
