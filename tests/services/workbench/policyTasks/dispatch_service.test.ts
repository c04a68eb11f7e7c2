import { beforeEach, expect, test, vi } from 'vitest';
import type { Data } from '@/model/common/agricultural_tree_rsp';
import { DispatchService } from '@/services/workbench/policyTasks/dispatch_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 10), toFake: ['Date'] });
});

const codesOf = ({ comCode, agriculturalTeamTreeList }: Data): string[] => [
  comCode!,
  ...(agriculturalTeamTreeList ?? []).flatMap(codesOf),
];

test('the institutions below one are asked for once in five minutes', async () => {
  const { requests } = await useSignedInGateway();
  const tree = await DispatchService.queryAgriculturalTree('32080000');
  expect(tree.data).toMatchObject({ comName: '青岚财险淮安中心支公司', comType: 1 });
  expect(codesOf(tree.data!)).toContain('32083203');
  expect(codesOf(tree.data!)).not.toContain('32098100');

  vi.setSystemTime(new Date(2026, 4, 17, 10, 4, 59));
  expect(await DispatchService.queryAgriculturalTree('32080000')).toEqual(tree);
  expect(requests).toHaveLength(1);
  vi.setSystemTime(new Date(2026, 4, 17, 10, 5, 1));
  await DispatchService.queryAgriculturalTree('32080000');
  expect(requests).toHaveLength(2);
});

test('a refusal is not kept, and a record where a text belongs fails', async () => {
  answerRequests(() => Response.json({ code: '9999', message: '机构不存在' }));
  expect((await DispatchService.queryAgriculturalTree('1')).data).toBeNull();
  answerRequests(() => Response.json({ code: '0000', data: { comCode: {} } }));
  await expect(DispatchService.queryAgriculturalTree('1')).rejects.toThrow(TypeError);
});
