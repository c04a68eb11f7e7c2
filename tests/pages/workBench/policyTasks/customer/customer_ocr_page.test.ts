import { expect, test, vi } from 'vitest';
import { CustomerOCRPageState } from '@/pages/workBench/policyTasks/customer/customer_ocr_page_state';
import { Api } from '@/services/api/api';
import { answerRequests } from '../../../../support/gateway';
import { openScreen, startState } from '../../../../support/screens';

async function open() {
  const screen = await openScreen(() => null);
  return { state: startState(new CustomerOCRPageState(screen, undefined)), screen };
}

const photo = (name: string) => new File([name], name);

test('the card comes back in one map, in which the back wins', async () => {
  answerRequests(({ url }) =>
    Response.json(
      url === Api.IDENTIFICATION_CARDS
        ? { rtnCode: '0000', fileId: 'front', name: '沈桂芳', idCardNumber: '3208' }
        : { rtnCode: '0000', fileId: 'back', endDate: '长期' },
    ),
  );
  const { state, screen } = await open();
  await state.back.read(photo('back'));
  expect(state.isReady).toBe(false);
  await state.front.read(photo('front'));
  expect(state.isReady).toBe(true);
  state.confirm();
  const card = (await screen.closed) as object;
  expect(Object.keys(card).join(' ')).toBe(
    'dateOfBirth fileId idCardNumber name nationality residentialAddress rtnCode rtnMsg sex ' +
      'sexCode endDate handleAdress startDate',
  );
  expect(card).toMatchObject({ fileId: 'back', name: '沈桂芳', endDate: '长期', sex: null });
});

test('what was read off an earlier picture is forgotten', async () => {
  const answers: ((response: Response) => void)[] = [];
  answerRequests(() => new Promise((resolve) => answers.push(resolve)));
  const { state } = await open();
  const asked = async (name: string) => {
    const count = answers.length;
    const read = state.front.read(photo(name));
    await vi.waitFor(() => expect(answers).toHaveLength(count + 1));
    return { read, answer: (body: object) => answers[count]!(Response.json(body)) };
  };

  const first = await asked('first');
  first.answer({ idCardNumber: '1' });
  await first.read;
  expect(state.isReady).toBe(true);

  const second = await asked('second');
  expect(state.isReady).toBe(false);
  const third = await asked('third');
  third.answer({ idCardNumber: '3' });
  await third.read;
  second.answer({ idCardNumber: '2' });
  await second.read;
  expect(state.front.result.idCardNumber).toBe('3');
});
