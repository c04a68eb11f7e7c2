import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { SwipeRow } from '@/widgets/controls/swipe_row';
import { drag } from '../../support/fingers';

const rowOf = (name: string) =>
  page.getByRole('button', { name }).element().parentElement!.parentElement!;

async function wipe(name: string): Promise<void> {
  const { top, height } = rowOf(name).getBoundingClientRect();
  const y = top + height / 2;
  await drag([
    [200, y],
    [60, y],
  ]);
  await vi.waitFor(() => expect(rowOf(name).scrollLeft).toBeGreaterThan(50));
}

async function renderRows() {
  const onTap = vi.fn();
  const onDelete = vi.fn();
  await render(
    <div style={{ width: 300 }}>
      {['周德贵', '徐兰英'].map((name) => (
        <SwipeRow key={name} onDelete={() => onDelete(name)}>
          <button type="button" style={{ width: '100%', height: 44 }} onClick={() => onTap(name)}>
            {name}
          </button>
        </SwipeRow>
      ))}
    </div>,
  );
  return { onTap, onDelete };
}

test('one row at a time is wiped aside, and a tap only closes it', async () => {
  const { onTap } = await renderRows();
  await wipe('周德贵');
  await wipe('徐兰英');
  await vi.waitFor(() => expect(rowOf('周德贵').scrollLeft).toBe(0));
  await page.getByRole('button', { name: '周德贵' }).click();
  await vi.waitFor(() => expect(rowOf('徐兰英').scrollLeft).toBe(0));
  expect(onTap).not.toHaveBeenCalled();
  await page.getByRole('button', { name: '周德贵' }).click();
  expect(onTap).toHaveBeenCalledWith('周德贵');
});

test('the keyboard reaches what a finger uncovers', async () => {
  const { onDelete } = await renderRows();
  await userEvent.tab();
  await userEvent.tab();
  await vi.waitFor(() => expect(rowOf('周德贵').scrollLeft).toBeGreaterThan(50));
  await userEvent.keyboard('{Enter}');
  expect(onDelete).toHaveBeenCalledWith('周德贵');
  await userEvent.tab();
  await vi.waitFor(() => expect(rowOf('周德贵').scrollLeft).toBe(0));
});
