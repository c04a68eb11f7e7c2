import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { isLoading } from '@/controller/event/loading_event';
import { navigator } from '@/controller/router/navigator';
import OcrToolPage from '@/pages/workBench/commonTools/ocr_tool_page';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { drawPicture } from '../../../support/pictures';
import { openScreen } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();

/** Waits for the gateway's first answer. */
async function recognised(requests: Request[]) {
  await vi.waitFor(() => expect(requests).toHaveLength(1));
  await vi.waitFor(() => expect(isLoading()).toBe(false));
}

beforeEach(async () => {
  const photo = new File([await drawPicture(60, 40)], 'card.jpg');
  vi.spyOn(CupertinoPick, 'pickImage').mockImplementation(async (use) => use([photo]));
  await openScreen(OcrToolPage);
  await tap('拍摄身份证');
});

test('a photographed card fills in name and number once the user is done', async () => {
  const { requests } = await useSignedInGateway();
  const toasts = recordToasts();
  await tap('身份证正面');
  await recognised(requests);
  const { imageInBase64Format } = await requests[0].json();
  expect(imageInBase64Format).toMatch(/^data:image\/jpg;base64,\/9j\//);
  await expect.element(page.getByRole('img', { name: '身份证正面' })).toBeVisible();

  await tap('完成');
  expect(toasts).toEqual(['请注意核对自动识别出的信息是否正确！']);
  await expect.element(page.getByLabelText('姓名')).toHaveTextContent('沈桂芳');
  await expect
    .element(page.getByLabelText('身份证', { exact: true }))
    .toHaveTextContent('320832196805123427');
  await tap('确定');
  expect(navigator.top?.name).toBe('/');
});

test('without a name there is nothing to take over, also when the card before had one', async () => {
  const toasts = recordToasts();
  await tap('完成');
  expect(toasts).toEqual(['请重新识别！']);
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();

  const { requests } = await useSignedInGateway();
  await tap('拍摄身份证');
  await tap('身份证正面');
  await recognised(requests);
  answerRequests(() => new Response(null, { status: 500 }));
  await tap('重新拍摄');
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('服务器异常 500'));
  await tap('完成');
  expect(toasts.at(-1)).toBe('请重新识别！');
  await expect.element(page.getByLabelText('姓名')).toBeEmptyDOMElement();
});
