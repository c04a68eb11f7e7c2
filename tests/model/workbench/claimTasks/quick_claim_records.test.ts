import { expect, test } from 'vitest';
import { AdjustmentBasicRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import {
  AutoVerifyReqDto,
  SaveQuickClaimReqDto,
} from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';

test('a saved claim is read with its texts apart, and lists that are there', () => {
  const claim = SaveQuickClaimReqDto.fromJson({
    registno: '41',
    prplltextContexts: '甲',
    prplQuickLossDtos: [{ lossName: '水稻', sumRealPay: 12.5 }],
  });
  expect(claim).toMatchObject({
    registno: '',
    prplltextContexts: '',
    prplltextProcess: '',
    prplQuickHouseHoldDtos: [],
    prplQuickClaimPaymentDtos: [],
    prplQuickLossDtos: [{ lossname: '水稻', sumrealpay: 12.5, claimrate: null, familyname: null }],
    prplQuickCheckDto: null,
    prplQuickClaimDto: null,
  });
  const texts = { prplltextContexts: '甲', prplltextProcess: '乙', registno: '41' };
  expect(SaveQuickClaimReqDto.fromJson({ queryPrplQuickReportResDto: texts })).toMatchObject(texts);
  expect(new SaveQuickClaimReqDto().toJson()).toMatchObject({ prplQuickLossDtos: null });
  expect(Object.keys(claim.toJson())).toHaveLength(13);
});

test('the parts of an adjustment go out under the keys of a quick claim, and come back', () => {
  const loss = PrpllossDto.with({ lossname: '水稻', sumloss: 100, currency: 'CNY' });
  expect(loss.toQuickJson()).toMatchObject({
    lossName: '水稻',
    sumLoss: 100,
    deductible: 0,
    deductibleRate: 0,
  });
  expect(Object.keys(loss.toQuickJson())).toHaveLength(12);

  const payment = PrplclaimpaymentDto.with({ province: '江苏省', provincename: '320000' });
  const sent = payment.toQuickJson();
  expect(Object.keys(sent)).toHaveLength(22);
  expect(sent).toMatchObject({ proviceCode: '江苏省', proviceName: '320000' });
  expect(PrplclaimpaymentDto.fromQuickJson(sent)).toMatchObject({
    province: '江苏省',
    provincename: '320000',
  });

  const household = PrplvirturlitemDto.with({ familyname: '朱立军', compensateno: '6' });
  expect(Object.keys(household.toQuickJson())).toHaveLength(45);
  expect(household.toQuickJson()).not.toHaveProperty('compensateno');

  const facts = AdjustmentBasicRespDto.with({
    riskcode: '3101',
    replevyflag: '0',
    lossesnumber: 8,
  });
  expect(Object.keys(facts.toQuickJson())).toHaveLength(25);
  expect(facts.toQuickJson()).toMatchObject({ isreplevycase: '0', lossNumber: 8 });
  expect(AdjustmentBasicRespDto.fromQuickJson(facts.toQuickJson())).toMatchObject({
    replevyflag: '0',
    lossesnumber: 8,
    riskcode: null,
  });
  expect(new AutoVerifyReqDto().toJson()).toHaveProperty('templatecode', null);
});
