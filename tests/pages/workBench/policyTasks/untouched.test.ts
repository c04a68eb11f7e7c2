// Who opens a record and saves it changes nothing, also of what no form shows.
import { beforeEach, expect, test, vi } from 'vitest';
import {
  CustomerForestTargetDto,
  CustomerPlantTargetDto,
  CustomerTargetDto,
  CustomerTargetEarNoDto,
} from '@/model/workbench/policyTasks/customer/customer_target_dto';
import {
  CustomerBankInfoDto,
  CustomerBasicInfoDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import type { Fields } from '../../../../gateway/proposals';
import { difference } from '../../../support/difference';
import { useSignedInGateway } from '../../../support/gateway';
import { editors, prepareEditors } from '../editors';

beforeEach(prepareEditors);

/** A record with something in each of its texts, as the gateway would have it. */
function filled(record: { toJson(): object }, fields: Fields = {}): Fields {
  const texts = Object.entries(record.toJson()).map(([name], place) => [name, `${name}${place}`]);
  return { ...Object.fromEntries(texts), ...fields };
}

test('a farmer', async () => {
  const { state, sent } = await useSignedInGateway();
  const [farmer] = state.farmers;
  const lists = {
    customerTargetPlantNoDtoList: [1, 2].map(() => filled(new CustomerPlantTargetDto())),
    customerForestTargetDtoList: [1, 2].map(() => filled(new CustomerForestTargetDto())),
    customerTargetEarNoDtoList: [1, 2].map(() => filled(new CustomerTargetEarNoDto())),
  };
  const stored = {
    // The gateway words the type of a customer by itself.
    customerBasicInfoDto: filled(new CustomerBasicInfoDto(), {
      customerType: '1',
      customerTypeName: '个人',
    }),
    customerBankInfoDto: filled(new CustomerBankInfoDto()),
    customerTargetDtos: ['T01', 'T02', 'T03', 'T04'].map((templateCode) =>
      filled(new CustomerTargetDto(), { ...lists, templateCode, administration: '' }),
    ),
  };
  Object.assign(farmer!, structuredClone(stored));
  const { url, open } = editors['a farmer']!;
  const { save } = await open(state);
  await save();
  expect(await sent(url)).toHaveLength(1);
  for (const target of farmer!.customerTargetDtos) Object.assign(target, { administration: '' });
  expect(difference(farmer, { ...farmer, ...stored })).toBeNull();
});

test('a temporary record', async () => {
  const { state, sent } = await useSignedInGateway();
  vi.spyOn(ShowDialogPage, 'alert').mockResolvedValue();
  const [number, record] = [...state.temporaryRecords].at(-1)!;
  const stored = {
    ...record,
    administration5: '320832104202',
    identifytype: '03',
    identifytypename: '护照',
    policytype: '02',
    payMode: '1',
    awardfill: '01',
    sumquantity: 12.5,
    subjectMatterLists: [
      { kindcode: '330101', kindcname: '一', itemcname: '林', itemcode: '3001' },
      { kindcode: 'K', kindcname: '二', itemcname: '不再销售', itemcode: 'I', rate: '1' },
    ],
  };
  state.temporaryRecords.set(number, structuredClone(stored));
  const { url, open } = editors['a temporary record']!;
  const { save } = await open(state);
  await save();
  expect(await sent(url)).toHaveLength(1);
  const ownFields = { origin: 'APP', xieBaoFlag: '0' };
  const now = state.temporaryRecords.get(number);
  expect(difference(now, { ...stored, ...ownFields })).toBeNull();
});
