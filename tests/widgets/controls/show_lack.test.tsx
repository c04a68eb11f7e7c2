import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import { showLack } from '@/widgets/controls/show_lack';

const farAway = <div style={{ height: 3000 }} />;

const household = (name: string, amount: string) => (
  <section aria-label={name}>
    <CommonLabel title="赔付数量" labelType="input" value="2" />
    <CommonLabel title="赔付金额(元)" labelType="input" value={amount} />
    <CommonLabel
      title="省份"
      labelType="select"
      value={amount && '江苏省'}
      selectCallback={() => {}}
    />
    {farAway}
  </section>
);

test('what a form lacks comes into view, in the card that lacks it', async () => {
  await render(
    <>
      {household('徐兰英', '100')}
      {household('何桂香', '900')}
      {household('高文斌', '')}
      <section aria-label="审批">
        <ImageTitleWidget title="审批信息" />
        {farAway}
      </section>
    </>,
  );
  for (const [message, name, title, section] of [
    ['请输入序列3的赔付金额', '高文斌', '赔付金额(元)'],
    ['第2个分户的赔付数量不能大于承保数量', '何桂香', '赔付数量'],
    ['请选择省份', '高文斌', '省份'],
    ['审批意见不能为空', '审批', '审批信息', '审批信息'],
  ] as const) {
    showLack(message, section);
    await expect.element(page.getByText(message)).toBeInTheDocument();
    const row = page.getByRole('region', { name }).getByText(title, { exact: true });
    await expect.element(row).toBeInViewport({ ratio: 1 });
  }
});
