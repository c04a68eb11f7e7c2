import { expect, test, vi } from 'vitest';
import type { Organ } from '@/model/common/organ';
import { TreeSelect } from '@/widgets/pickers/tree_select';
import { useSignedInGateway } from '../../../../../support/gateway';
import { signInUser } from '../../../../../support/screens';
import { openBaseStep, samples } from './base_step';
import { choose } from './step';

const sale = {
  makecom: '32083200',
  handler1code: 'lihua',
  tHandler1Name: 'lihua 李华',
  agentcode: 'B320832001',
  agentcodeName: '泽安县农业服务中心',
  agreementno: 'XYB32083200101',
};

test('another institution or agent leaves nothing of what hangs on the one before', async () => {
  await useSignedInGateway();
  await signInUser();
  const { step, main, proposal } = await openBaseStep(samples.rice);
  Object.assign(main, sale, { businessnature: '2' });
  await choose('B320832001', () => step.sales.agent.selectCallback());
  expect(main).toMatchObject(sale);
  await choose('B320832002', () => step.sales.agent.selectCallback());
  expect(main).toMatchObject({ agentcodeName: '泽安农村商业银行股份有限公司', agreementno: '' });

  const choice = vi.spyOn(TreeSelect, 'multy');
  const chooseInstitution = async (code: string) => {
    const organ = { code, name: '支公司' } as Organ;
    choice.mockImplementationOnce(async (callback) => callback([organ]));
    await step.sales.institution.selectCallback();
    await vi.waitFor(() => expect(main.comName).toBe('支公司'));
  };
  Object.assign(main, sale, { comName: '' });
  await chooseInstitution(main.comcode!);
  expect(main).toMatchObject({ ...sale, makecom: main.comcode });
  expect(proposal.premiumCalculated).toBe(true);
  main.comName = '';
  await chooseInstitution('32083201');
  const none = { handler1code: '', tHandler1Name: '', agentcode: '', agreementno: '' };
  expect(main).toMatchObject({ comcode: '32083201', makecom: '32083201', ...none });
  expect(proposal.premiumCalculated).toBe(false);
});
