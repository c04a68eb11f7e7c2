import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { WYXRadioTile } from '@/widgets/pickers/wyx_radio_tile';

test('only a tile that is not selected yet reports a tap', async () => {
  const onChanged = vi.fn();
  await render(
    <>
      <WYXRadioTile title="正叙" value="1" groupValue="1" onChanged={onChanged} />
      <WYXRadioTile title="倒叙" value="0" groupValue="1" onChanged={onChanged} />
    </>,
  );
  await page.getByText('正叙').click();
  expect(onChanged).not.toHaveBeenCalled();
  await page.getByText('倒叙').click();
  expect(onChanged).toHaveBeenCalledExactlyOnceWith('0');
  // It shows what its owner holds.
  await expect.element(page.getByRole('radio', { name: '正叙' })).toBeChecked();
});
