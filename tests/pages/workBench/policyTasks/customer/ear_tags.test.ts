import { expect, test } from 'vitest';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { clashOfEarTags } from '@/pages/workBench/policyTasks/customer/ear_tags';

const groups = (...ranges: string[]) => {
  const customerTargetEarNoDtoList = ranges.map((range) => {
    const [startEarLab, endEarLab] = range.split('-');
    return { startEarLab, endEarLab };
  });
  return [
    { name: '投保标的', targets: [CustomerTargetDto.fromJson({ customerTargetEarNoDtoList })] },
  ];
};

test('no ear tag is insured twice, and a herd of one animal can be', () => {
  const holder = Object.assign(new CustomerListRespDto(), {
    customerName: '王宝林',
    targetGroups: groups('001-010', '-'),
  });
  const cases: [ranges: string[], clash: string | null][] = [
    [['020-030', '031-040'], null],
    [['007-007'], null],
    [['-', '-'], null],
    [['020-030', '030-040'], '耳标号 030 在当前农户中重复'],
    [['020-030', '010-019'], '耳标号 010 已经被王宝林选择了'],
    [['005-015'], null],
  ];
  for (const [ranges, clash] of cases)
    expect(clashOfEarTags(groups(...ranges), [holder])).toBe(clash);
});
