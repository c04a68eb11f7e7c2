import { expect, test } from 'vitest';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { correctTargets } from '@/pages/workBench/policyTasks/customer/corrected_targets';

/** Land in a village, with plots such as "A1 6.5": a number and a size. */
const land = (plots: string[], administration5 = '01', templateCode = 'T01') =>
  CustomerTargetDto.fromJson({
    templateCode,
    administration5,
    customerTargetPlantNoDtoList: plots.map((plot) => {
      const [areaPlotNo, areaPlotacreage] = plot.split(' ');
      return { areaPlotNo, areaPlotacreage };
    }),
  });

/** Such as "E1 20": the first ear tag and how many there are. */
const herd = (text: string) => {
  const [startEarLab, quantityNumber] = text.split(' ');
  const customerTargetEarNoDtoList = [{ startEarLab }];
  return CustomerTargetDto.fromJson({
    templateCode: 'T02',
    quantityNumber,
    customerTargetEarNoDtoList,
  });
};

test.each([
  ['an unchanged one stays', [land(['A1 5'])], [land(['A2 5', 'A1 5'])], [land(['A1 5'])]],
  ['one without a number, too', [land([' 5'])], [land([' 5', ' 6'])], [land([' 5'])]],
  ['another size is taken', [land(['A1 5'])], [land(['A1 6', 'A2 5'])], [land(['A1 6'])]],
  ['another number may be another plot', [land(['A1 5'])], [land(['A2 5'])], []],
  ['of two with the number nobody knows', [land(['A1 5'])], [land(['A1 6', 'A1 7'])], []],
  ['one doesn’t stand for two', [land(['A1 5', 'A1 6'])], [land(['A1 6'])], []],
  ['nor that of another village', [land(['A1 5'])], [land(['A1 5'], '02')], []],
  ['one that is gone takes none away', [land(['A1 5', 'A2 5'])], [land(['A1 5'])], []],
  [
    'greenhouses are registered as land',
    [land(['A1 5'], '01', 'T04')],
    [land(['A1 6'])],
    [land(['A1 6'], '01', 'T04')],
  ],
  ['a herd has its ear tag', [herd('E1 20')], [herd('E2 20'), herd('E1 30')], [herd('E1 30')]],
  ['another ear tag may be another herd', [herd('E1 20')], [herd('E2 20')], []],
])('%s', (_, chosen, present, insured) => {
  const group = { name: '投保标的', targets: chosen };
  correctTargets(group, present);
  expect(group.targets).toEqual(insured);
});
