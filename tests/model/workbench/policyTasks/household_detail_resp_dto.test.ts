/*
 * The tests read one household from two shapes of JSON. A proposal already has the record's own
 * keys; a farmer of the register needs the option flag 2, which makes fromJson merge basic data
 * and bank account into one basic record.
 */
import { expect, test } from 'vitest';
import { HouseholdDetailRespDto } from '@/model/workbench/policyTasks/insurance/household_detail_resp_dto';

test('a household is read from a proposal', () => {
  const household = HouseholdDetailRespDto.fromJson({
    householdBasicRespDto: { customerName: '周德贵', openBank: '泽安农商行' },
    householdTargetRespDto: [{ templateCode: 'T01' }],
  });
  expect(household).toMatchObject({
    householdBasicRespDto: { customerName: '周德贵', openBank: '泽安农商行' },
    householdTargetRespDto: [{ templateCode: 'T01' }],
  });
  expect(HouseholdDetailRespDto.fromJson({}).toJson()).toEqual({
    householdBasicRespDto: null,
    rtnCode: '',
    householdTargetRespDto: null,
    rtnMsg: '',
  });
});

test('a farmer of the register brings the bank account, but no targets', () => {
  const farmer = {
    customerBasicInfoDto: { customerName: '周德贵' },
    customerBankInfoDto: { openBank: '泽安农商行', accountNum: '62230' },
    customerTargetDtos: [{ templateCode: 'T01' }],
  };
  // The target in the input is left out on purpose: with this option the list stays null.
  expect(HouseholdDetailRespDto.fromJson(farmer, { flag: 2 })).toMatchObject({
    householdBasicRespDto: { customerName: '周德贵', openBank: '泽安农商行', accountNum: '62230' },
    householdTargetRespDto: null,
  });
  // Without the option the register's keys are not looked at.
  expect(HouseholdDetailRespDto.fromJson(farmer).householdBasicRespDto).toBeNull();
  const { customerBankInfoDto: _, ...poor } = farmer;
  // A missing account must not break the merge; its fields become empty texts.
  expect(HouseholdDetailRespDto.fromJson(poor, { flag: 2 }).householdBasicRespDto?.openBank).toBe(
    '',
  );
});
