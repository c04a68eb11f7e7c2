import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { SectionTabs } from '@/widgets/controls/section_tabs';

const tab = (name: string) => page.getByRole('tab', { name });
const selected = () => page.getByRole('tab', { selected: true });

test('the tabs follow the form, and lead to its sections', async () => {
  const section = (height: number) => <div style={{ height }} />;
  await render(
    <div style={{ display: 'flex', flexDirection: 'column', height: 400 }}>
      <SectionTabs
        header={section(100)}
        sections={{ 保单信息: section(300), 出险信息: section(900), 估损信息: section(100) }}
      />
    </div>,
  );
  await expect.element(selected()).toHaveTextContent('保单信息');
  await tab('出险信息').click();
  await expect.element(selected()).toHaveTextContent('出险信息');
  const top = () =>
    page.getByRole('region', { name: '出险信息' }).element().getBoundingClientRect();
  const bar = page.getByRole('tablist').element();
  await expect.poll(() => top().top).toBeCloseTo(bar.getBoundingClientRect().bottom);
  // The last section is too short to reach the top.
  await tab('估损信息').click();
  await expect.element(selected()).toHaveTextContent('估损信息');
  await tab('保单信息').click();
  await expect.element(selected()).toHaveTextContent('保单信息');
});
