import { expect, test, vi } from 'vitest';
import { askForPosition, findPosition, followPosition, type Position } from '@/platform/position';
import { answerPermission, losePhone, movePhone } from '../support/position';

const here = { latitude: 33.512, longitude: 119.143 };

test('the permission is what the user answers', async () => {
  // Nobody answers the question here, which counts as a no.
  expect(await askForPosition()).toBe(false);
  await answerPermission('granted');
  expect(await askForPosition()).toBe(true);
  await answerPermission('denied');
  expect(await askForPosition()).toBe(false);
  expect(await findPosition(100, 5000)).toBeNull();
});

test('an accurate position is taken at once, a rough one when nothing better comes', async () => {
  await answerPermission('granted');
  await movePhone(here.latitude, here.longitude, 100);
  expect(await findPosition(100, 60_000)).toEqual(here);

  await movePhone(33.6, 119.2, 3000);
  const better = findPosition(100, 60_000);
  await new Promise((resolve) => setTimeout(resolve, 200));
  await movePhone(here.latitude, here.longitude, 30);
  expect(await better).toEqual(here);

  await movePhone(33.6, 119.2, 3000);
  expect(await findPosition(100, 300)).toEqual({ latitude: 33.6, longitude: 119.2 });
});

test('a phone that is followed tells its position again and again, and when it is lost', async () => {
  await answerPermission('granted');
  await movePhone(here.latitude, here.longitude);
  const told: (Position | null)[] = [];
  const end = followPosition(50, (position) => told.push(position));
  await vi.waitFor(() => expect(told.length).toBeGreaterThan(2));
  for (const position of told) expect(position).toEqual(here);

  await losePhone();
  await vi.waitFor(() => expect(told.at(-1)).toBeNull());
  await movePhone(33.6, 119.2);
  await vi.waitFor(() => expect(told.at(-1)).toEqual({ latitude: 33.6, longitude: 119.2 }));

  // After a sleep the old position holds no more, and the phone is looked for again.
  document.dispatchEvent(new Event('visibilitychange'));
  expect(told.at(-1)).toBeNull();
  await vi.waitFor(() => expect(told.at(-1)).toEqual({ latitude: 33.6, longitude: 119.2 }));

  end();
  const count = told.length;
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(told).toHaveLength(count);
});
