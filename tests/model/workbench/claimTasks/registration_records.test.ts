import { expect, test } from 'vitest';
import { ClaimSwflogReqDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { HouseholdinfoReqDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_req_dto';
import {
  HouseholdinfoDto,
  HouseholdinfoRespDto,
} from '@/model/workbench/claimTasks/filingcase/householdinfo_resp_dto';
import {
  PrplclaimDto,
  QueryClaimDetailResDto,
} from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import {
  PrplclaimlossDto,
  QueryClaimLossListResDto,
} from '@/model/workbench/claimTasks/filingcase/query_claim_loss_list_res_dto';
import { QueryPrplmessageResDto } from '@/model/workbench/claimTasks/filingcase/query_prplmessage_res_dto';
import { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import {
  QueryTheLatestCmainDto,
  QueryTheLatestPolicyInfoResDto,
} from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import { QueryToClaimResDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import { WorkProcessRespDto } from '@/model/workbench/claimTasks/filingcase/work_process_resp_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { claimKeys, householdKeys, missingKeys } from '../../../support/gateway_keys';

const keysWith = (json: object, value: unknown) =>
  Object.entries(json).flatMap(([key, held]) => (held === value ? [key] : []));

test('requests carry all their keys in order', () => {
  const list = ClaimSwflogReqDto.with({ pageNum: 1, claimstatus: '0', businessno: '4' });
  expect(
    [
      QueryTheLatestPolicyInfoReqDto.with({ policyno: '2' }),
      HouseholdinfoReqDto.with({ compensateNo: '4', nodetype: 'claim', nodestatus: '0' }),
      list,
      list.toQuickJson(),
    ].map((request) => JSON.stringify(request)),
  ).toEqual([
    '{"validdate":null,"validhour":null,"identifyNumber":null,"policyno":"2","type":null}',
    '{"claimNo":null,"compensateNo":"4","nodetype":"claim","nodestatus":"0"}',
    '{"statstartdate":null,"pageNum":1,"claimstatus":"0","riskcode":null,"querytype":null,' +
      '"businessno":"4","comcode":null,"insuredname":null,"policyno":null,"statenddate":null,' +
      '"pageSize":10,"nodestatus":null}',
    '{"pageNum":1,"businessno":"4","insuredname":null,"pageSize":10,"nodestatus":null}',
  ]);
});

test('a policy keeps its values, and what a screen adds is not written', () => {
  const main = QueryTheLatestCmainDto.fromJson({ policyno: 23, suminsured: 12, remark: ['a'] });
  main.historypaytime = 2;
  const json = main.toJson();
  expect(json).toMatchObject({ policyno: '23', suminsured: 12, sumamount: null, remark: '' });
  expect(json).not.toHaveProperty('historypaytime');

  const lists = { prpcinsuredDtoList: [], prpcaddressDtoList: [], prpcitemkindDtoList: [] };
  expect(QueryTheLatestPolicyInfoResDto.fromJson({ prpcinsuredDtoList: null }).toJson()).toEqual({
    ...lists,
    queryTheLatestCmainDto: null,
    prpcfeeDto: null,
    rtnMsg: '',
    rtnCode: '',
  });
  expect(new Set(Object.values(new QueryTheLatestPolicyInfoResDto().toJson()))).toEqual(
    new Set([null]),
  );
});

test('a claim that was read has its texts, its totals and its catastrophe', () => {
  const json = PrplclaimDto.fromJson({}).toJson();
  expect(missingKeys(json, claimKeys)).toEqual([]);
  expect(keysWith(json, null).join(' ')).toBe(
    'sumquantity sumdefloss beyondpaidsum starthour sumpaid lossquantity fraudrecoveramountsh ' +
      'sumreplevy sumamount exchrate fraudrecoveramountjq cindemnitydutyrate cancelamount ' +
      'deductiblerate indemnitydutyrate endhour sumpremium',
  );
  expect(keysWith(json, 0)).toEqual([
    'damageinsured',
    'deathquantity',
    'sumclaim',
    'disasterarea',
    'killquantity',
    'lossesnumber',
    'affectedarea',
    'noproductionarea',
  ]);
  expect(keysWith(json, '0')).toEqual(['disasterunitname', 'affectedunitname']);
  const others = Object.values(json).filter((value) => ![null, 0, '0', ''].includes(value as null));
  expect(others).toEqual([{ ctastropheCode: '', ctastropheName: '' }]);
  expect(new Set(Object.values(new PrplclaimDto().toJson()))).toEqual(new Set([null]));
});

test('a new claim takes over what it shares with the policy', () => {
  const shared =
    'sumquantity language policyno currency riskcode makecom remark starthour agentcode ' +
    'operationname businessnature sumpaid statisticsym operatorcode startdate inputdate comcode ' +
    'sumamount insuredname handler1code businesstype businesstype1 classcode flag endhour ' +
    'handlercode enddate sumpremium policytype insuredcode';
  const values = Object.fromEntries(
    Object.keys(new QueryTheLatestCmainDto().toJson()).map((key) => [key, 7]),
  );
  const claim = PrplclaimDto.ofPolicy(QueryTheLatestCmainDto.fromJson(values), '4');
  const json = claim.toJson();
  expect([...keysWith(json, '7'), ...keysWith(json, 7)].sort()).toEqual(shared.split(' ').sort());
  expect(claim).toMatchObject({ registno: '4', comname: '', sumamount: 7, sumclaim: 0 });
});

test('a request to save comes back whole from the way to another screen', () => {
  const household = HouseholdinfoDto.with({
    familyname: '朱立军',
    unitCName: '亩',
    lossamount: 12.5,
    serialno: 2,
  });
  const line = PrplvirturlitemDto.fromJson(household.toJson());
  const json = line.toJson();
  expect(missingKeys(json, householdKeys)).toEqual([]);
  expect(json).toMatchObject({
    familyname: '朱立军',
    lossamount: 12.5,
    serialno: 2,
    familyno: null,
  });
  expect(json).toMatchObject({ policyno: '', registno: '', claimno: '', currency: '' });
  expect(json).not.toHaveProperty('unitCName');

  const request = SaveClaimReqDto.fromJson({
    flowid: 'L1',
    claimremark: '已告知',
    prplclaimlossDtoList: [{ sumclaim: 500 }],
    prplvirturlitemDtoList: [json],
    logno: 7,
    operateType: '2',
    usercode: 'lihua',
    prplclaimDto: { registno: '4' },
    summaryContext: '暴雨',
  });
  const text = JSON.stringify(request);
  expect(JSON.stringify(SaveClaimReqDto.fromJson(JSON.parse(text)))).toBe(text);
  expect(SaveClaimReqDto.fromJson({}).toJson()).toMatchObject({
    prplclaimlossDtoList: [],
    prplvirturlitemDtoList: [],
    logno: null,
    prplclaimDto: null,
    summaryContext: '',
  });
});

test.for<[type: { fromJson(json: unknown): object }, json: object]>([
  [QueryTheLatestPolicyInfoResDto, { queryTheLatestCmainDto: { starthour: '8时' } }],
  [QueryTheLatestPolicyInfoResDto, { prpcitemkindDtoList: [{ itemkindno: 1.5 }] }],
  [QueryTheLatestPolicyInfoResDto, { prpcfeeDto: [] }],
  [QueryClaimDetailResDto, { prplclaimDto: { sumclaim: '12元' } }],
  [QueryClaimDetailResDto, { prplclaimDto: { disasterunitname: {} } }],
  [HouseholdinfoRespDto, { householdinfoDtoList: 'a' }],
  [QueryClaimLossListResDto, { prplclaimlossDtoList: [{ remnantamount: 12.5 }] }],
  [QueryToClaimResDto, { queryToClaimList: [{ familyno: '第3户' }] }],
])('a reply with a value that means nothing there is refused: %o %j', ([type, json]) => {
  expect(() => type.fromJson(json)).toThrow(TypeError);
});

test('messages and workflow logs are read whatever they hold', () => {
  const { prplmessageDtoList: messages } = QueryPrplmessageResDto.fromJson({
    prplmessageDtoList: [{ serialno: '3', context: 7 }],
  });
  expect(messages).toMatchObject([{ serialno: 3, lineno: null, context: '7' }]);
  const log = WorkProcessRespDto.fromJson({
    workProcessSwflogDtoList: [{ logno: 7 }, { logno: '7', wflogDto: { nodeno: 2 } }],
  });
  const [first, second] = log.toJson().workProcessSwflogDtoList as Record<string, object>[];
  expect(first).toMatchObject({ logno: 7, nodeno: null, wflogDto: null });
  expect(second!.wflogDto).toMatchObject({ nodeno: 2, nodename: '', vericPersonList: [] });
  expect(log).toMatchObject({ isspeci: null, workProcessSwfpathlogDtoList: [] });
});

test('a line tells the first thing that it lacks; 0 is a value', () => {
  const household = { familyname: '朱立军', lossquantity: 0, lossamount: 0 };
  const areas = { disasterarea: 0, affectedarea: 0, noproductionarea: 0 };
  const missing = (fields: Partial<HouseholdinfoDto>, riskcode = '3101') =>
    HouseholdinfoDto.with(fields).checkRequired(riskcode, 2);
  expect([
    missing({ ...areas, familyname: '' }),
    missing(household),
    missing({ ...household, ...areas, affectedarea: null }),
    missing({ ...household, ...areas }),
    missing(household, '3201'),
    missing({ ...household, lossamount: null }, '3201'),
  ]).toEqual([
    '请选择序列2的被保人',
    '请输入序列2的受灾面积',
    '请输入序列2的成灾面积',
    '',
    '',
    '请输入序列2的赔付金额',
  ]);
  const loss = { kindname: '水稻保险', itemdetailname: '水稻', lossfeetypename: '赔款' };
  expect([
    PrplclaimlossDto.with({ ...loss, itemdetailname: '' }).checkRequired(1),
    PrplclaimlossDto.with(loss).checkRequired(1),
    PrplclaimlossDto.with({ ...loss, sumclaim: 0 }).checkRequired(1),
  ]).toEqual(['请选择序列1的标的名称', '请输入序列1的预计给付金额', '']);
});
