import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheType } from '@/controller/cache/cache_manager';
import type { ChipDto } from '@/model/common/chip_dto';
import { useNotifier } from '@/provider/screen_state';
import { ChangeNotifier } from '@/utils/change_notifier';
import { CommonLabel } from '@/widgets/controls/common_label';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { riskRows } from '@/widgets/pickers/risk_rows';
import { answerRequests, useSignedInGateway } from '../../support/gateway';
import { openScreen } from '../../support/screens';
import { chooseIn } from '../../support/taps';
import { recordToasts } from '../../support/toasts';

/** Holds the class as code and name, and the risk as it is. */
const newRecord = () => ({ classcode: '', classname: '', risk: null as ChipDto | null });

type Options = Parameters<typeof riskRows<ReturnType<typeof newRecord>>>[3];

let record = newRecord();
let options: Options;
const screen = new ChangeNotifier();
const fields = new RecordFields(
  () => record,
  () => screen.notifyListeners(),
);

function Form() {
  useNotifier(screen);
  const { riskClass, risk } = riskRows(fields, ['classcode', 'classname'], 'risk', options);
  return (
    <>
      <CommonLabel title="险种大类" {...riskClass} />
      <CommonLabel title="险种" {...risk} />
    </>
  );
}

beforeEach(async () => {
  record = newRecord();
  options = {};
  await openScreen(Form);
});

const redraw = (changed: Options) => {
  options = changed;
  screen.notifyListeners();
};

const tapRow = (row: string) => page.getByText(row, { exact: true }).click();

const choose = (row: string, name: string) => chooseIn(page.getByText(row, { exact: true }), name);

test('a risk is chosen from its class, and goes when another class is chosen', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const onOtherClass = vi.fn();
  const onOtherRisk = vi.fn();
  redraw({ onOtherClass, onOtherRisk });
  await tapRow('险种');
  await vi.waitFor(() => expect(toasts).toEqual(['请选择险种大类']));

  await choose('险种大类', '养殖险');
  await choose('险种', '育肥猪');
  await expect.element(page.getByText('育肥猪养殖保险')).toBeVisible();
  await choose('险种', '育肥猪');
  expect(onOtherRisk.mock.calls).toEqual([[expect.objectContaining({ templatecode: 'T02' })]]);
  await choose('险种大类', '养殖险');
  expect(record).toMatchObject({
    classcode: '32',
    classname: '养殖险',
    risk: { chipCode: '3202' },
  });
  expect(onOtherClass).toHaveBeenCalledOnce();

  redraw({ keepsRisk: true });
  await choose('险种大类', '森林险');
  expect(record).toMatchObject({ classcode: '33', risk: { chipCode: '3202' } });
  redraw({});
  await choose('险种大类', '种植险');
  expect(record).toMatchObject({ classcode: '31', risk: { chipCode: '', chipName: '' } });
});

test('what isn’t there is told, in place of an empty picker', async () => {
  const toasts = recordToasts();
  record.classcode = '31';
  answerRequests(() => Response.json({ riskResBaseDtos: [] }));
  await tapRow('险种');
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['未查询到险种']));

  redraw({ type: CacheType.offline });
  await tapRow('险种大类');
  const notStored = '该数据未缓存，请到离线工作台首页进行数据缓存';
  await vi.waitFor(() => expect(toasts).toEqual([notStored]));
});
