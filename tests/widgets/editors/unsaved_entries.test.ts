import { beforeEach, expect, type MockInstance, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { JsonRecord, listOf, number, recordOf, text } from '@/model/json_record';
import type { Unread } from '@/services/api/report_failure';
import { propose } from '@/utils/filled_in';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { useSignedInGateway } from '../../support/gateway';
import { judgeRefusals } from '../../support/questions';
import { signInUser } from '../../support/screens';

class Plot extends JsonRecord({ id: text, name: text.as('plotName'), area: number }) {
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

let dialog: MockInstance<typeof ShowDialogPage.showCommonDialog>;

beforeEach(async () => {
  dialog = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  vi.spyOn(ShowDialogPage, 'alert').mockImplementation((question, yes, options) =>
    ShowDialogPage.showCommonDialog(question, yes, { cancel: options!.cancelCallback }),
  );
  await useSignedInGateway();
  await signInUser();
  document.body.innerHTML = '<input><button>确定</button><button>返回</button>';
});

/** Opens a form, as the gateway has it by now, and reads that again before each save. */
async function open(form = stored(), readAgain?: (unread: Unread) => Promise<Form>) {
  const entries = new UnsavedEntries(Form, 'farm', '7');
  // It would notice what the next test types.
  onTestFinished(() => entries.close());
  await entries.open(form, readAgain);
  return { entries, form };
}

const type = () => userEvent.type(document.querySelector('input')!, '1');

/** Leaves behind what this changes in a form, after a key was typed. */
async function leave(change: (form: Form) => void) {
  const { entries, form } = await open();
  await type();
  change(form);
  entries.close();
}

test('records come back whole, until they are saved', async () => {
  await leave((form) => {
    const { farm, plots } = form;
    farm!.phone = '2';
    propose(form, { remark: '共3块' });
    plots!.push(Object.assign(Plot.with({ name: '南圩田', area: 3 }), { isNew: true }));
  });
  const { entries, form } = await open();
  expect(form.farm).toEqual(Farm.with({ phone: '2', address: '北湖村' }));
  expect(form.plots![1]).toMatchObject({ name: '南圩田', isNew: true });
  expect(form.plots![1]!.toJson()).toEqual({ id: null, plotName: '南圩田', area: 3 });
  propose(form, { remark: '共2块' });
  expect(form.remark).toBe('共2块');
  await entries.forget();
  expect((await open()).form).toEqual(stored());
  expect(dialog).toHaveBeenCalledTimes(1);
});

test('what an earlier release has kept comes back, too, whatever it called the form', async () => {
  const box = CacheManager.openOffline();
  await box.save('UNSAVED_land7_lihua', '{"now":{"remark":"甲"},"before":{"remark":""}}');
  const entries = new UnsavedEntries(Form, 'farm', '7', 'land7');
  const form = stored();
  await entries.open(form);
  entries.close();
  expect(form).toEqual(Object.assign(stored(), { remark: '甲' }));
  expect(await box.get('UNSAVED_land7_lihua')).toBeNull();
});

test('the user learns that somebody else has taken the place of whom they have corrected', async () => {
  class Applicant extends JsonRecord({ identifynumber: text, phone: text }) {}
  const openFor = async (identifynumber: string) => {
    const entries = new UnsavedEntries(Applicant, 'applicant', '7');
    onTestFinished(() => entries.close());
    const form = Applicant.with({ identifynumber, phone: '1' });
    await entries.open(form);
    return { entries, form };
  };
  const { entries, form } = await openFor('320832196304121219');
  await type();
  form.phone = '2';
  entries.close();
  await openFor('320832198802023344');
  expect(dialog.mock.lastCall![0]).toBe(conflict);
});

test('what two have entered in different places comes together, also where there was nothing', async () => {
  class Survey extends JsonRecord({
    places: listOf(() => Plot).whenPresent(),
    farm: recordOf(() => Farm),
  }) {}
  const openWith = async (phone: string) => {
    const entries = new UnsavedEntries(Survey, 'survey', '7');
    onTestFinished(() => entries.close());
    const form = Survey.with({ farm: Farm.with({ phone }) });
    await entries.open(form);
    return { entries, form };
  };
  const { entries, form } = await openWith('1');
  await type();
  form.places = [Plot.with({ name: '三组', area: 2 })];
  entries.close();
  expect((await openWith('2')).form).toMatchObject({ places: [{ area: 2 }], farm: { phone: '2' } });
  expect(dialog.mock.lastCall![0]).toBe(plain);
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

test('what a tap changes at once is kept, unless it leads to the next step', async () => {
  document.body.innerHTML = '<button>删除</button><footer><button>下一步</button></footer>';
  const [remove, next] = document.querySelectorAll('button');
  for (const [button, questions] of [
    [next, 0],
    [remove, 1],
  ] as const) {
    const { entries, form } = await open();
    button!.onclick = () => form.plots!.pop();
    await userEvent.click(button!);
    entries.close();
    await open();
    expect(dialog).toHaveBeenCalledTimes(questions);
  }
});

test('nobody is asked about a form that was left while it loaded', async () => {
  await leave(({ farm }) => Object.assign(farm!, { phone: '2' }));
  const entries = new UnsavedEntries(Form, 'farm', '7');
  entries.close();
  await entries.open(stored());
  expect(dialog).not.toHaveBeenCalled();
  expect((await open()).form.farm!.phone).toBe('2');
});

const plain = '是否恢复上次未保存的内容？';
const conflict =
  '内容已有更新，恢复上次未保存的内容会将其覆盖。是否恢复？\n选择“放弃”将保留更新的内容。';

/** An entry, which may be a mere tap, a save with what becomes of it, or what somebody else stores. */
type Step =
  | { enter: string }
  | { tap: string }
  | { save: 'answered' | 'lost' | 'cut' }
  | { others: Partial<Form> };
const [lost, cut] = [{ save: 'lost' }, { save: 'cut' }] as const;
const theirs = { others: { remark: '已核实' } };

test.each<{ steps: Step[]; question?: string; area: number; remark?: string }>([
  { steps: [{ enter: '3' }], question: plain, area: 3 },
  { steps: [{ enter: '3' }, { save: 'answered' }], area: 3 },
  { steps: [{ enter: '3' }, { save: 'answered' }, { enter: '4' }], question: plain, area: 4 },
  // Nobody has told whether these have arrived.
  { steps: [{ enter: '3' }, lost], area: 3 },
  { steps: [{ enter: '3' }, cut], question: plain, area: 3 },
  { steps: [{ enter: '3' }, lost, { enter: '4' }], question: plain, area: 4 },
  { steps: [{ enter: '3' }, lost, { enter: '4' }, cut], question: plain, area: 4 },
  { steps: [{ enter: '3' }, lost, { enter: '2' }], question: plain, area: 2 },
  { steps: [{ enter: '3' }, lost, { enter: '2' }, cut], question: plain, area: 2 },
  { steps: [{ enter: '3' }, lost, theirs], area: 3, remark: '已核实' },
  { steps: [{ tap: '3' }, lost], area: 3 },
  { steps: [{ tap: '3' }, cut, theirs], question: plain, area: 3, remark: '已核实' },
  // Somebody else was there.
  { steps: [{ enter: '3' }, theirs], question: plain, area: 3, remark: '已核实' },
  { steps: [{ enter: '3' }, cut, theirs], question: plain, area: 3, remark: '已核实' },
  {
    steps: [
      { enter: '3' },
      { others: { plots: [Plot.with({ name: '南圩田', area: 2 })], remark: '已核实' } },
    ],
    question: conflict,
    area: 3,
  },
  { steps: [{ enter: '3' }, cut, { others: { plots: [] } }], question: conflict, area: 3 },
])('after $steps, the form has $area', async ({ steps, question, area, remark = '' }) => {
  let gateway = stored();
  const { entries, form } = await open(stored(), async () => gateway);
  for (const step of steps) {
    if ('others' in step) Object.assign(gateway, step.others);
    else if (!('save' in step)) {
      if ('enter' in step) await type();
      const [plot] = form.plots!;
      plot!.area = Number('enter' in step ? step.enter : step.tap);
      propose(plot!, { name: plot!.name });
    } else {
      const send = async () => {
        // The phone knows of it before.
        expect(await CacheManager.openOffline().get('UNSAVED_farm7_lihua')).toContain(`${area}`);
        // It completes what it gets, and knows nothing else.
        if (step.save !== 'cut') gateway = Form.fromJson(JSON.parse(JSON.stringify(form)));
        if (step.save !== 'cut') gateway.plots![0]!.id = 'P1';
        if (step.save !== 'answered') throw new Error('The line is dead');
        return true;
      };
      await entries.save(send).catch(() => {});
    }
  }
  entries.close();
  const again = (await open(gateway)).form;
  expect(dialog.mock.calls.map(([text]) => text)).toEqual(question ? [question] : []);
  expect(again).toMatchObject({ plots: [{ area }], remark });
});

test.each([
  { area: 3, questions: [] },
  { area: 4, questions: [plain] },
])(
  "a line of a save without an answer is nobody else's, with $area",
  async ({ area, questions }) => {
    const { entries, form } = await open();
    await type();
    form.plots!.unshift(Plot.with({ name: '南圩田', area: 3 }));
    const gateway = Form.fromJson(JSON.parse(JSON.stringify(form)));
    for (const [place, plot] of gateway.plots!.entries()) plot.id = `P${place}`;
    await entries.save(() => Promise.reject(new Error('The line is dead'))).catch(() => {});
    form.plots![0]!.area = area;
    entries.close();
    expect((await open(gateway)).form.plots).toMatchObject([{ area }, { area: 2 }]);
    expect(dialog.mock.calls.map(([text]) => text)).toEqual(questions);
  },
);

/** Opens the form that the gateway has, and reads that again before each save. */
async function openShared(gateway: { form: Form }) {
  const entries = new UnsavedEntries(Form, 'farm', '7');
  const read = async () => Form.revive(structuredClone({ ...gateway.form }));
  const form = await read();
  onTestFinished(() => entries.close());
  await entries.open(form, read);
  const save = (becomes: 'lost' | 'cut') =>
    entries.save(async () => {
      if (becomes === 'lost') gateway.form = Form.revive(structuredClone({ ...form }));
      return null;
    });
  return { entries, form, save };
}

const agree = () => dialog.mockImplementationOnce(async (_, yes) => yes());

test('who takes back what was seen at the gateway is somebody else', async () => {
  const gateway = { form: stored() };
  const { form, entries, save } = await openShared(gateway);
  await type();
  form.remark = '已核实';
  await save('lost');
  await save('lost');
  gateway.form = stored();
  await save('lost');
  expect(dialog).toHaveBeenCalledTimes(1);
  expect(dialog.mock.lastCall![0]).toContain('内容已有更新');
  // It was saved, and has been changed since.
  entries.close();
  expect((await openShared(gateway)).form.remark).toBe('');
  expect(dialog).toHaveBeenCalledTimes(1);
});

test('what the user has agreed to replace, and nobody has received, is asked about again', async () => {
  const gateway = { form: stored() };
  const { entries, save } = await openShared(gateway);
  await save('cut');
  gateway.form.plots!.push(Plot.with({ name: '南圩田', area: 3 }));
  agree();
  await save('cut');
  entries.close();
  gateway.form.plots!.push(Plot.with({ name: '西圩田', area: 4 }));
  agree();
  const { form } = await openShared(gateway);
  expect(dialog.mock.lastCall![0]).toBe(conflict);
  expect(form.plots).toHaveLength(1);
});

test.each([
  { was: stored, questions: 1 },
  { was: () => new Form(), questions: 0 },
])('what is refused before a save is nobody’s change, $questions', async ({ was, questions }) => {
  const asked = judgeRefusals('重试');
  const { entries, form } = await open(was(), async (unread) => {
    if (asked.length > 0) return was();
    unread.add('系统繁忙');
    return new Form();
  });
  await type();
  form.remark = '三组';
  expect(await entries.save(async () => true)).toBe(true);
  expect(asked).toHaveLength(questions);
  expect(dialog).not.toHaveBeenCalled();
});

test('who goes on without what was refused still hears of what others have changed', async () => {
  judgeRefusals('继续');
  const { entries, form } = await open(stored(), async (unread) => {
    unread.add('未查询到备注');
    return Object.assign(stored(), { plots: [] });
  });
  await type();
  form.remark = '三组';
  expect(await entries.save(async () => true)).toBeUndefined();
  expect(dialog).toHaveBeenCalledOnce();
});

test('what was emptied stays so, where its save has never arrived', async () => {
  const gateway = { form: stored() };
  const { form, entries, save } = await openShared(gateway);
  await type();
  form.farm!.phone = '';
  await save('cut');
  entries.close();
  expect((await openShared(gateway)).form.farm!.phone).toBe('');
});

test('a blank that is still there after a lost answer is filled in by nobody but others', async () => {
  const gateway = { form: stored() };
  const before = await openShared(gateway);
  await type();
  before.form.farm!.phone = '2';
  await before.save('lost');
  before.form.farm!.phone = '3';
  before.entries.close();
  const { entries, form, save } = await openShared(gateway);
  form.remark = '已核实';
  gateway.form.remark = '待核实';
  await save('lost');
  expect(dialog.mock.lastCall![0]).toContain('保存会将其覆盖');
  expect(gateway.form.remark).toBe('待核实');
  entries.close();
  await openShared(gateway);
  expect(dialog.mock.lastCall![0]).toBe(conflict);
});

test('a new record comes back as it was, with what was sent of it', async () => {
  const start = async (address: string) => {
    const entries = new UnsavedEntries(Form, 'newFarm');
    const form = Form.with({ farm: Farm.with({ address }) });
    await entries.open(form);
    return { entries, form };
  };
  const { entries, form } = await start('北湖村');
  await type();
  form.remark = '甲';
  await entries.save(() => Promise.reject(new Error('The line is dead'))).catch(() => {});
  form.remark = '乙';
  entries.close();
  const again = await start('双桥村');
  expect(again.form).toMatchObject({ farm: { address: '北湖村' }, remark: '乙' });
  expect(again.entries.unanswered()).toMatchObject({ remark: '甲' });
  await again.entries.save(async () => '');
  expect(again.entries.unanswered()).toMatchObject({ remark: '甲' });
  again.entries.close();

  // Who doesn't want it back begins anew, but it may have arrived.
  dialog.mockImplementationOnce(async (_, __, { cancel } = {}) => cancel!());
  (await start('北湖村')).entries.close();
  const last = await start('北湖村');
  expect(last.form.remark).toBeNull();
  expect(last.entries.unanswered()).toMatchObject({ remark: '甲' });
  expect(last.entries.unanswered(last.form)).toBe(last.form);
  await last.entries.save(async () => true);
  expect((await start('北湖村')).entries.unanswered()).toBeNull();
});

test('what the gateway has saved counts, also where the storage of the phone fails', async () => {
  const { entries } = await open();
  vi.spyOn(CacheManager.prototype, 'delete').mockRejectedValueOnce(new Error('The disk is full'));
  expect(await entries.save(async () => 'F1')).toBe('F1');
});
