import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { Wheel } from '@/packages/datetime_wheel_picker/wheel';
import { doubleTap } from '../../support/fingers';
import { turn, underBand } from './turn';

const items = Array.from({ length: 5000 }, (_, i) => `${i}号`);
const wheel = page.getByRole('listbox', { name: '地块' });
const onChanged = vi.fn<(index: number) => void>();

function Sample() {
  const [index, setIndex] = useState(2000);
  return (
    <>
      <div style={{ height: 200 }}>
        <Wheel
          label="地块"
          items={items}
          index={index}
          onChanged={(next) => {
            onChanged(next);
            setIndex(next);
          }}
        />
      </div>
      <button type="button" onClick={() => setIndex(40)}>
        设为40号
      </button>
    </>
  );
}

/** The item that rests exactly in the middle. */
function chosen(): string | undefined {
  const middle = (element: Element) => {
    const { top, bottom } = element.getBoundingClientRect();
    return (top + bottom) / 2;
  };
  const item = underBand(wheel);
  return Math.abs(middle(item) - middle(wheel.element())) < 0.6 ? item.textContent : undefined;
}

/** Waits until the wheel has stopped. */
async function restingPlace() {
  for (let last = NaN; last !== wheel.element().scrollTop; ) {
    last = wheel.element().scrollTop;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
}

beforeEach(async () => {
  await render(<Sample />);
  expect(chosen()).toBe('2000号');
});

test('follows the finger, and rests with the nearest item under the band', async () => {
  await turn(wheel, -120);
  await expect.poll(chosen).toBe('2003号');
  expect(onChanged).toHaveBeenLastCalledWith(2003);
});

test('spins on when the finger lets go, and reports where it rests', async () => {
  let last = 2000;
  const spin = async () => {
    const first = last;
    await turn(wheel, -150, { swift: true });
    await restingPlace();
    last = onChanged.mock.lastCall![0];
    return last - first;
  };
  // The browser may have taken the finger for a slow one, on a busy machine.
  await expect.poll(spin).toBeGreaterThan(5);
  expect(chosen()).toBe(`${last}号`);
});

test('goes to the item that is tapped, set from outside or reached by keys', async () => {
  const cases: [act: () => Promise<void>, item: string][] = [
    [() => wheel.getByRole('option', { name: '2002号', exact: true }).click(), '2002号'],
    [() => page.getByRole('button', { name: '设为40号' }).click(), '40号'],
    [() => press('{ArrowDown}{ArrowDown}{ArrowUp}'), '41号'],
    [() => press('{End}{ArrowDown}'), '4999号'],
    [() => press('{Home}{ArrowUp}'), '0号'],
  ];
  const press = async (keys: string) => {
    (wheel.element() as HTMLElement).focus();
    await userEvent.keyboard(keys);
  };
  for (const [act, item] of cases) {
    await act();
    await expect.poll(chosen).toBe(item);
    await expect.element(wheel.getByRole('option', { selected: true })).toHaveTextContent(item);
  }
});

test('a tapped item is the choice at once, and none on the way there ever is', async () => {
  await wheel.getByRole('option', { name: '2002号', exact: true }).click();
  expect(onChanged.mock.calls).toEqual([[2002]]);
  await expect.poll(chosen).toBe('2002号');
  await turn(wheel, -40);
  await expect.poll(chosen).toBe('2003号');
  expect(onChanged.mock.calls).toEqual([[2002], [2003]]);
});

test('a double tap chooses the tapped item, and not what glides under the finger', async () => {
  const item = wheel.getByRole('option', { name: '2002号', exact: true }).element();
  const { x, y } = item.getBoundingClientRect();
  await doubleTap(x + 10, y + 10);
  await expect.poll(chosen).toBe('2002号');
  expect(onChanged.mock.calls).toEqual([[2002]]);
});

test('keeps to its items when it is drawn past its end', () => {
  const element = wheel.element();
  Object.defineProperty(element, 'scrollTop', { get: () => -100 });
  element.dispatchEvent(new Event('scroll'));
  expect(onChanged).toHaveBeenLastCalledWith(0);
});
