/*
 * The tests hand plain JSON to the static fromJson of claim records and compare the instance, or
 * what toJson makes of it, with the expected keys and values. They pin what differs from record to
 * record: whether an absent value turns into null, an empty text, 0 or no key, which conversions
 * between text and number are accepted, and which input throws a TypeError. Requests are built in
 * code and compared as JSON strings, so the order of their keys counts as well.
 */
import { expect, test } from 'vitest';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { AppQueryByRegistnoReq } from '@/model/workbench/claimTasks/app_query_req';
import {
  AdviceReasonRsp,
  CatastropheCodeResp,
  FindCatasInfoByRegistDto,
} from '@/model/workbench/claimTasks/catastrophe';
import {
  DeletePrplcertifyimgItem,
  DeletePrplcertifyimgReqDto,
  FileInfo,
  SavePrplcertifyimgReqDto,
} from '@/model/workbench/claimTasks/certify_images';
import {
  ClaimListQueryReq,
  ClaimQueryListContent,
} from '@/model/workbench/claimTasks/claim_list_query';
import {
  DamageHistoryRespDto,
  RegistDetailInfoReq,
} from '@/model/workbench/claimTasks/claim_query';
import { PrplcheckGisDto } from '@/model/workbench/claimTasks/prplcheck_gis_dto';
import {
  PrpcmainDto,
  PrplregistDto,
  RegisteDetailInfoResp,
} from '@/model/workbench/claimTasks/regist_detail_info_resp';

test('a report keeps its values, its empty lists and what is absent', () => {
  // Six plain fields are written as null, whereas absent nested records and lists get no key at
  // all.
  expect(JSON.stringify(RegisteDetailInfoResp.fromJson({}))).toBe(
    '{"enddate":null,"flag":null,"rtnCode":null,"rtnMsg":null,"startdate":null,"usercode":null}',
  );
  const json = RegisteDetailInfoResp.fromJson({
    prpcmainDto: { policyno: 'P', sumamount: 12.5, claimtimes: 2, foreign: 1 },
    prplregistDto: { registSourcename: '电话', lossquantity: 2.5, estimateloss: 1200, foreign: 1 },
    prplregisttextDtoList: [],
    prplscheduleitemDtoList: null,
  }).toJson() as Record<string, object>;
  // An empty list and a null one must stay distinct: [] is written back as [], while null drops
  // the key.
  expect(json.prplregisttextDtoList).toEqual([]);
  expect(json).not.toHaveProperty('prplscheduleitemDtoList');
  expect(json.prplregistDto).toMatchObject({
    registsourcename: '电话',
    lossquantity: 2.5,
    estimateloss: 1200,
    damageaddress: null,
  });
  expect(json.prpcmainDto).toMatchObject({ policyno: 'P', sumamount: 12.5, claimtimes: 2 });
  // The source name is read under registSourcename but written as registsourcename, and the
  // written spelling is not accepted on input. Feeding toJson back into fromJson therefore loses
  // this field.
  expect(PrplregistDto.fromJson({ registsourcename: '电话' }).registsourcename).toBeNull();
  // remark passes through unconverted, so even a list survives.
  expect(PrpcmainDto.fromJson({ remark: ['a'] }).remark).toEqual(['a']);
});

// The whole-number rule belongs to the field: estimateloss refuses 1200.5, though lossquantity
// accepts 2.5 in the test above.
test.for([
  ['a text for a number', { usercode: 'lihua' }],
  ['a fraction for a whole number', { prplregistDto: { estimateloss: 1200.5 } }],
  ['a record for a text', { prplregisttextDto: { context: {} } }],
  ['a list for a record', { prplregistDto: [] }],
  ['nothing in a list', { prplscheduleitemDtoList: [null] }],
] as const)('a report with %s is refused', ([, json]) => {
  expect(() => RegisteDetailInfoResp.fromJson(json)).toThrow(TypeError);
});

test('a survey task travels whole, also when it came empty', () => {
  const json = ClaimQueryListContent.fromJson({ logno: '7', riskcode: 3101 }).toJson();
  // Taking three keys out leaves 69 texts, so the record writes 72 keys. '7' becomes the number 7,
  // the absent version becomes 0 and the number 3101 becomes a text.
  const { logno, version, riskcode, ...texts } = json;
  expect([logno, version, riskcode]).toEqual([7, 0, '3101']);
  expect(Object.values(texts)).toEqual(Array(69).fill(''));
  // Keys keep their insertion order, so this slice pins the place of four keys in the middle of
  // the record.
  expect(Object.keys(json).slice(49, 53)).toEqual([
    'oldCauseCode',
    'oldCauseName',
    'oldCauseDateTime',
    'oldDamagedSubjectName',
  ]);
});

test('requests carry what they always carry', () => {
  // comname is set here but missing from the string below, so it can be held on the request
  // without being sent.
  const query = Object.assign(new ClaimListQueryReq(), { comname: '泽安支公司', pageNum: 2 });
  expect(JSON.stringify(query)).toBe(
    '{"comcode":null,"nodestatus":"0","nodetype":"check","pageNum":2,"pageSize":10,' +
      '"participation":null,"querytype":["1","2","3"],"reportDateEnd":null,"reportDateStart":null,' +
      '"coinsurercode":null,"coinsurerflag":null,"completionstatus":null}',
  );
  expect(JSON.stringify(RegistDetailInfoReq.with({ registno: '4' }))).toBe(
    '{"policyno":null,"registno":"4","rtnCode":null,"rtnMsg":null}',
  );
  // registno and registNo are two separate keys; filling one leaves the other null.
  expect(JSON.stringify(AppQueryByRegistnoReq.with({ registNo: '4' }))).toBe(
    '{"registno":null,"registNo":"4"}',
  );
});

test('a history without losses is an empty list, unless none was read', () => {
  expect(DamageHistoryRespDto.fromJson({}).toJson().damageHistoryRespBaseDtos).toEqual([]);
  // Null means that nothing was read, [] that a reply was read and had no losses.
  expect(new DamageHistoryRespDto().toJson().damageHistoryRespBaseDtos).toBeNull();
});

test('catastrophes and causes become choices', () => {
  expect(FindCatasInfoByRegistDto.fromJson({ ctastropheCode: 7 }).toJson()).toEqual({
    ctastropheCode: '7',
    ctastropheName: '',
  });
  const catastrophes = CatastropheCodeResp.fromJson({
    content: [{ catastropheCode: 'ZH1', catastropheName: '台风' }],
  });
  expect(catastrophes.choices).toMatchObject([{ chipCode: 'ZH1', chipName: '台风' }]);
  expect(CatastropheCodeResp.fromJson({}).choices).toEqual([]);

  const choicesOf = (codelist?: string[], list?: string[]) =>
    AdviceReasonRsp.fromJson({ codelist, list }).choices.map(
      ({ chipCode, chipName }) => `${chipCode} ${chipName}`,
    );
  // Just the first element of each list counts, split at its commas and paired by position.
  // '01,02,03' against two names gives two choices: 03 has no name, and '04' and '风灾' sit in
  // second elements.
  expect(choicesOf(['01,02,03', '04'], ['暴雨,洪涝', '风灾'])).toEqual(['01 暴雨', '02 洪涝']);
  expect(choicesOf([], ['暴雨'])).toEqual([]);
  expect(choicesOf()).toEqual([]);
});

test('photos are registered and deleted by what is known of them', () => {
  const photo = ResponseMaterialDto.fromJson({
    fileId: 'F1',
    fileName: 'a.jpg',
    typecode: 'Z207',
    serialno: '',
    latitude: '33.0',
  });
  // The photo gives no size, yet '10000' is written. Absent position values become empty texts,
  // while fields such as fileRemark stay null.
  expect(FileInfo.ofPhoto(photo, 'T02').toJson()).toEqual({
    fileBase64: null,
    fileId: 'F1',
    fileImgtypecode: '2',
    fileName: 'a.jpg',
    fileRemark: null,
    fileSize: '10000',
    fileTypeCode: 'Z207',
    fileTypeName: null,
    picName: null,
    latitude: '33.0',
    longitude: '',
    directionangle: '',
    origin: '',
    fileUrl: '',
  });
  expect(new SavePrplcertifyimgReqDto().toJson()).not.toHaveProperty('fileList');
  expect(SavePrplcertifyimgReqDto.with({ fileList: [] }).toJson().fileList).toEqual([]);

  const serialOf = (serialno: string | null) =>
    DeletePrplcertifyimgItem.ofPhoto(Object.assign(photo, { serialno }), '4').serialno;
  // '3' becomes 3, and a text that is no whole number becomes null. A serial number of null is the
  // special case that gives 10000, so null and '' must not be merged.
  expect(['3', '', '1.5', null].map(serialOf)).toEqual([3, null, null, 10000]);
  // Unlike the save request, which drops an unset list, this one writes the key with null.
  expect(new DeletePrplcertifyimgReqDto().toJson()).toEqual({ deletePrplcertifyimgItemList: null });
});

test('a place without plain coordinates is refused', () => {
  expect(() => PrplcheckGisDto.fromJson({ latitude: [33, 1] })).toThrow(TypeError);
});
