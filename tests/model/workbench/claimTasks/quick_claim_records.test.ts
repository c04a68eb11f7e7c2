/*
 * The tests follow the parts of a quick claim between two spellings: the lower-case fields of the
 * records and the camel-case keys of the quick form. toQuickJson writes that form and
 * fromQuickJson reads it back, while SaveQuickClaimReqDto reads a whole saved claim. The helper
 * missingKeys returns those keys of a space-separated list that the JSON lacks, so an empty result
 * means that each listed key is present.
 */
import { expect, test } from 'vitest';
import { AdjustmentBasicRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import {
  AutoVerifyReqDto,
  SaveQuickClaimReqDto,
} from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { householdKeys, missingKeys } from '../../../support/gateway_keys';

test('a saved claim is read with its texts apart, and lists that are there', () => {
  const claim = SaveQuickClaimReqDto.fromJson({
    registno: '41',
    prplltextContexts: '甲',
    prplQuickLossDtos: [{ lossName: '水稻', sumRealPay: 12.5 }],
  });
  // registno and prplltextContexts stand at the top level of the input and are still read as
  // empty, because these texts are taken from the nested queryPrplQuickReportResDto, as the next
  // check shows. Absent lists become [], absent records null.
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
  // A request that was built rather than read keeps null for its lists.
  expect(new SaveQuickClaimReqDto().toJson()).toMatchObject({ prplQuickLossDtos: null });
  const keys =
    'operatorCode operatorName prplQuickCheckDto prplQuickClaimDto prplQuickClaimPaymentDtos ' +
    'prplQuickHouseHoldDtos prplQuickLossDtos prplQuickPaymentSummaryDto prplQuickReportParamDto ' +
    'prplltextContexts prplltextProcess registno submitType';
  expect(missingKeys(claim.toJson(), keys)).toEqual([]);
});

test('the parts of an adjustment go out under the keys of a quick claim, and come back', () => {
  const loss = PrpllossDto.with({ lossname: '水稻', sumloss: 100, currency: 'CNY' });
  // The unset deductible and its rate go out as 0, not null.
  expect(loss.toQuickJson()).toMatchObject({
    lossName: '水稻',
    sumLoss: 100,
    deductible: 0,
    deductibleRate: 0,
  });
  const keysOfLoss =
    'amount claimRate deductible deductibleRate itemCode itemValue kindCode lossName serialno ' +
    'sumLoss sumRealPay sumRest';
  expect(missingKeys(loss.toQuickJson(), keysOfLoss)).toEqual([]);

  const payment = PrplclaimpaymentDto.with({ province: '江苏省', provincename: '320000' });
  const sent = payment.toQuickJson();
  const keysOfPayment =
    'accountCode cityCode cityName currency identifyNumber identifyType payFeeBankTypeCode ' +
    'payFeeBankTypeName payNature payObjectCode payObjectName payRefFee payType payWay ' +
    'payeeNature payeeNatureName payfeename proviceCode proviceName registno serialno unitName';
  expect(missingKeys(sent, keysOfPayment)).toEqual([]);
  // The keys are spelled provice in the quick form. The mapping goes by field and never looks at
  // the content: province goes to proviceCode even when it holds a name, as here.
  expect(sent).toMatchObject({ proviceCode: '江苏省', proviceName: '320000' });
  expect(PrplclaimpaymentDto.fromQuickJson(sent)).toMatchObject({
    province: '江苏省',
    provincename: '320000',
  });

  const household = PrplvirturlitemDto.with({ familyname: '朱立军', compensateno: '6' });
  // compensateno is filled with '6' and is still left out; it is the one household key that the
  // quick form lacks.
  expect(missingKeys(household.toQuickJson(), householdKeys)).toEqual(['compensateno']);

  const facts = AdjustmentBasicRespDto.with({
    riskcode: '3101',
    replevyflag: '0',
    lossesnumber: 8,
  });
  const keysOfFacts =
    'affectedarea affectedunit affectedunitName damageInsured deathQuantity deathUnit ' +
    'deathUnitName disasterarea disasterunit disasterunitName growthPhase isreplevycase ' +
    'killQuantity killUnit killUnitName lawsuitflag lossNumber lossUnitCode lossUnitName ' +
    'noproductionarea noproductionunit noproductionunitName registno sumClaimLoss sumClaimLossFee';
  expect(missingKeys(facts.toQuickJson(), keysOfFacts)).toEqual([]);
  expect(facts.toQuickJson()).toMatchObject({ isreplevycase: '0', lossNumber: 8 });
  // replevyflag travels as isreplevycase and lossesnumber as lossNumber, and both return. riskcode
  // does not survive the round trip, so a caller that needs it has to keep it separately.
  expect(AdjustmentBasicRespDto.fromQuickJson(facts.toQuickJson())).toMatchObject({
    replevyflag: '0',
    lossesnumber: 8,
    riskcode: null,
  });
  // The second argument makes this stricter than a test for null: the key itself must be written.
  expect(new AutoVerifyReqDto().toJson()).toHaveProperty('templatecode', null);
});
