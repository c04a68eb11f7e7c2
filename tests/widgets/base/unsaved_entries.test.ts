import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { JsonRecord, listOf, number, recordOf, text } from '@/model/json_record';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { useSignedInGateway } from '../../support/gateway';
import { signInUser } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

class Plot extends JsonRecord({ name: text.as('plotName'), area: number }) {
  isNew = false;
}
class Farm extends JsonRecord({ phone: text, address: text.readOnly() }) {}
class Form extends JsonRecord({
  farm: recordOf(() => Farm),
  plots: listOf(() => Plot),
  remark: text,
}) {}

const stored = () =>
  Form.with({
    farm: Farm.with({ phone: '1', address: '北湖村' }),
    plots: [Plot.with({ name: '北圩田', area: 2 })],
    remark: '',
  });

const dialog = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();

beforeEach(async () => {
  dialog.mockClear();
  await useSignedInGateway();
  await signInUser();
  document.body.innerHTML = '<input><button>确定</button><button>返回</button>';
});

/** Opens a form, as the gateway has it by now. */
async function open(form = stored()) {
  const entries = new UnsavedEntries('farm');
  await entries.open(form, Form);
  return { entries, form };
}

/** Leaves behind what this changes in a form, after a key was typed. */
async function leave(change: (form: Form) => void) {
  const { entries, form } = await open();
  await userEvent.type(document.querySelector('input')!, '1');
  change(form);
  entries.close();
}

test('records come back whole, until they are saved', async () => {
  await leave(({ farm, plots }) => {
    farm!.phone = '2';
    plots!.push(Object.assign(Plot.with({ name: '南圩田', area: 3 }), { isNew: true }));
  });
  const { entries, form } = await open();
  expect(form.farm).toEqual(Farm.with({ phone: '2', address: '北湖村' }));
  expect(form.plots![1]).toMatchObject({ name: '南圩田', isNew: true });
  expect(form.plots![1]!.toJson()).toEqual({ plotName: '南圩田', area: 3 });
  await entries.forget();
  expect((await open()).form).toEqual(stored());
  expect(dialog).toHaveBeenCalledTimes(1);
});

test('a form that only completes itself leaves nothing behind', async () => {
  const { entries, form } = await open();
  const [confirm, back] = document.querySelectorAll('button');
  await userEvent.click(back!);
  form.remark = '从字典带出';
  // It may lead to another screen.
  await userEvent.click(confirm!);
  entries.close();
  await open();
  expect(dialog).not.toHaveBeenCalled();
});

test('nobody is asked about a form that was left while it loaded', async () => {
  await leave(({ farm }) => Object.assign(farm!, { phone: '2' }));
  const entries = new UnsavedEntries('farm');
  entries.close();
  await entries.open(stored(), Form);
  expect(dialog).not.toHaveBeenCalled();
  expect((await open()).form.farm!.phone).toBe('2');
});

test('what others have stored meanwhile stays, and where it is the same thing, the entries go', async () => {
  const toasts = recordToasts();
  const change = ({ farm }: Form) => Object.assign(farm!, { phone: '2' });
  await leave(change);
  const moved = stored();
  moved.farm!.address = '双桥村';
  moved.plots = [];
  const { form } = await open(moved);
  expect(form).toMatchObject({ farm: { phone: '2', address: '双桥村' }, plots: [] });

  const changed = stored();
  changed.farm!.phone = '3';
  expect((await open(changed)).form.farm!.phone).toBe('3');
  expect((await open()).form).toEqual(stored());

  await leave(({ plots }) => Object.assign(plots![0]!, { area: 3 }));
  const other = stored();
  other.plots = [Plot.with({ name: '南圩田', area: 2 })];
  expect((await open(other)).form.plots![0]!.area).toBe(2);

  // A save whose answer was lost.
  await leave(change);
  const saved = stored();
  change(saved);
  saved.farm!.address = '双桥村';
  await open(saved);
  expect(dialog).toHaveBeenCalledTimes(1);
  const outdated = '内容已有更新，上次未保存的修改不再恢复';
  expect(toasts).toEqual([outdated, outdated]);
});
