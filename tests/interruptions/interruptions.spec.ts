// Every change that the application makes at the gateway, cut off in each way that a weak signal or an
// ended page can: whatever happens, in the end it is there once and whole.
import type { Page } from 'playwright/test';
import type { State } from '../../gateway';
import { changes, pathOf } from '../../src/services/api/api';
import { expect } from '../journeys/application';
import { inTheField, screen, startWork, tab, tap } from '../journeys/steps';
import { agree, type Road, roads } from './roads';
import { test, type WeakSignal } from './weak_signal';

test.use(inTheField);

/** What the user has been told since the last tap that sends something. */
const messages = new Set<string>();
declare const noteMessage: (text: string) => void;

const interruptions = [
  // Tells what the others have to lead to.
  'none',
  'call cut off',
  'answer lost',
  'answer lost, page ended',
  'page ended before',
  'phone cut off from the answer',
] as const;
type Interruption = (typeof interruptions)[number];

/** What the gateway has, without what is new each time. */
function recordsOf(state: State): Record<string, unknown> {
  const { tokens, captchas, smsCodes, files, usageEvents, users, mapSignal, ...others } = state;
  // Those of proposals that aren't saved are asked for again.
  const { householdLists, ...records } = others;
  const text = JSON.stringify(records, (name, value) => {
    // Whether a save made a proposal or changed it.
    if (name === 'doType') return undefined;
    return value instanceof Map ? [...value.values()] : value || undefined;
  });
  const plain = text
    .replace(/\d{4}-\d\d-\d\d[ T]\d\d:\d\d(:\d\d(\.\d+)?)?/g, 'a moment')
    .replace(/F?[0-9a-f]{32}|[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}/g, 'an id')
    .replace(/(?<=[\D])(17|18|20)\d{11,12}(?=\D)/g, 'a moment');
  return JSON.parse(plain);
}

/** What the gateway has once nothing changes any more: a save can take several calls. */
async function finalRecords(page: Page, signal: WeakSignal) {
  let records: unknown;
  do {
    records = recordsOf(signal.state);
    await agree(page);
  } while (differences(records, recordsOf(signal.state)).length > 0);
  return records;
}

/** Where two values differ, with what stands there. */
function differences(a: unknown, b: unknown, path = ''): string[] {
  if (JSON.stringify(a) === JSON.stringify(b)) return [];
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b) {
    return [`${path}: ${JSON.stringify(a)?.slice(0, 80)} / ${JSON.stringify(b)?.slice(0, 80)}`];
  }
  const names = new Set([...Object.keys(a), ...Object.keys(b)]);
  const fields = (value: object, name: string) => (value as Record<string, unknown>)[name];
  return [...names].flatMap((name) =>
    differences(fields(a, name), fields(b, name), `${path}.${name}`),
  );
}

/** Starts the application anew, as after the phone needed its memory. */
async function restart(page: Page) {
  await page.reload();
  await tap(page, tab(page, '工作台'));
}

async function travel(page: Page, signal: WeakSignal, road: Road, interruption: Interruption) {
  const reopen = async () => {
    // What was typed a moment ago lies on the phone by now.
    await page.waitForTimeout(1100);
    await restart(page);
    await road.open(page);
    const question = page.getByRole('dialog', { name: '是否恢复上次未保存的内容？' });
    if (interruption === 'page ended before' && road.asks !== false) await question.waitFor();
    await agree(page);
    await road.reach?.(page);
  };
  const send = async () => {
    await road.prepare?.(page);
    await road.button(page).waitFor();
    await hasSettled(page);
    messages.clear();
    await tap(page, road.button(page));
    await road.afterwards?.(page);
    await agree(page);
  };

  await road.open(page);
  await road.enter?.(page);
  await road.reach?.(page);
  if (interruption === 'page ended before') await reopen();
  if (interruption === 'none' || interruption === 'page ended before') return send();

  if (interruption === 'phone cut off from the answer') {
    const broken = signal.phone.breakNext({ path: road.path, arrives: true });
    // The browser asks again by itself.
    await send();
    return broken;
  }

  const arrives = interruption !== 'call cut off';
  const broken = signal.gateway.breakNext({ path: road.path, arrives });
  await send();
  await broken;
  await agree(page);
  if (interruption === 'answer lost, page ended') {
    if (road.remains === 'on the open screen') return;
    await reopen();
  }
  if (interruption === 'call cut off' || road.remains !== 'nowhere') return send();
  // The user sees that nothing is left to do.
  await road.prepare?.(page);
  await hasSettled(page);
  await expect(road.button(page)).toHaveCount(0);
}

/** No list reads itself again any more, or moves because it has. */
const hasSettled = (page: Page) =>
  expect(
    screen(page)
      .getByRole('status')
      .filter({ hasText: /加载中…|刷新/ }),
  ).toHaveCount(0);

test('every change has a road', () => {
  const travelled = Object.values(roads).map(({ path }) => path);
  expect(changes.filter((change) => !travelled.includes(pathOf(change)))).toEqual([]);
});

for (const [name, road] of Object.entries(roads)) {
  test(name, async ({ page, signal }) => {
    await noteMessages(page);
    await startWork(page, 'lihua');
    let expected: unknown;
    let told: Set<string>;
    for (const interruption of interruptions) {
      if (interruption === 'page ended before' && !road.enter) continue;
      await test.step(interruption, async () => {
        signal.reset();
        road.arrange?.(signal.state);
        const before = recordsOf(signal.state);
        await travel(page, signal, road, interruption);
        const changesSince = async (records: unknown) =>
          differences(records, await finalRecords(page, signal)).slice(0, 9);
        if (!expected) {
          await expect.poll(() => changesSince(before)).not.toEqual([]);
          expected = recordsOf(signal.state);
          told = new Set(messages);
        }
        await expect.poll(() => changesSince(expected)).toEqual([]);
        if (interruption === 'phone cut off from the answer') expect(messages).toEqual(told);
        await forgetEntries(page);
        await restart(page);
      });
    }
  });
}

async function noteMessages(page: Page) {
  await page.exposeFunction('noteMessage', (text: string) => messages.add(text));
  await page.addInitScript(() => {
    const note = (node: Node) => {
      if (node instanceof HTMLElement && node.role === 'alert') noteMessage(node.textContent);
    };
    new MutationObserver((changes) => {
      for (const { addedNodes } of changes) addedNodes.forEach(note);
    }).observe(document, { childList: true, subtree: true });
  });
}

/** Of a record that the user didn't open again. */
const forgetEntries = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        indexedDB.open('boxes').onsuccess = ({ target }) => {
          const { result: boxes } = target as IDBOpenDBRequest;
          const entries = boxes.transaction('entries', 'readwrite').objectStore('entries');
          entries.getAllKeys().onsuccess = (event) => {
            for (const key of (event.target as IDBRequest<IDBValidKey[]>).result) {
              if (String(key).includes('UNSAVED_')) entries.delete(key);
            }
            entries.transaction.oncomplete = () => {
              boxes.close();
              resolve();
            };
          };
        };
      }),
  );
