// The insured households of a proposal as the gateway keeps them until the proposal is saved.
import { JsonRecord, listOf, text } from '../../../json_record';

/** One plot of land or forest, or one range of ear tags, with whom it belongs to. */
export class SaveRedis extends JsonRecord({
  /** Of the animals, in months. */
  age: text,
  areaPlotAcreage: text,
  areaPlotInsureAcreage: text,
  areaPlotName: text,
  areaPlotNo: text,
  /** The plot's place within the target, from 1. */
  areaPlotNumber: text,
  bankName: text,
  /** The first and the last ear tag. */
  batchNumber: text,
  breedAddress: text,
  breedWay: text,
  calculateUnit: text,
  /** The account number. */
  cardNumber: text,
  contactWay: text,
  /** From 1, in the order in which the households were chosen. */
  familyNo: text,
  forestAcreage: text,
  forestAttribute: text,
  forestNumber: text,
  forestPowerNumber: text,
  groupName: text,
  identifyNumber: text,
  identifytype: text,
  insuredName: text,
  /** The code and the name of what is insured, for greenhouses only. */
  itemName: text,
  policyPoorFarmerFlag: text,
  quantity: text,
  totalInsureAcreage: text,
  /** Where the proposal insures. */
  adminstration: text,
  /** "05" where the household's targets lie in several villages. */
  crossRegionalCode: text,
}) {}

export class SaveRedisReq extends JsonRecord({
  riskCode: text,
  saveRedisList: listOf(() => SaveRedis).whenPresent(),
}) {}

export class SaveRedisResp extends JsonRecord({
  rtnCode: text,
  rtnMsg: text,
  redisKey: text,
  listType: text,
}) {}
