/*
 * Turns a table of one-line samples into the full proposals that the gateway starts with. Each
 * line names a stage, a risk, two dates counted from today and the households, which are looked up
 * among the sample farmers and handed to readProposal. There the amounts build on each other: the
 * insured targets give the quantity, the quantity gives the coverages, their premiums give the
 * subsidies, and these give the instalments. Tasks are added to each finished record, and the list
 * is sorted only after the serial numbers are given out, since those follow the order of the
 * table.
 */
import { day } from './dates';
import { entriesOf, nameOf } from './dictionaries';
import { type Farmer, sampleFarmers, unitNatureOf } from './farmers';
import { cents, sum, withoutTax } from './money';
import { offices } from './offices';
import { subsidyRules } from './premium_rules';
import { type Fields, mainOf, type Proposal, proposalNumber, type Stage } from './proposals';
import { riskOf } from './risks';
import { sampleEndorsement, sampleTasks } from './underwriting';

/**
 * Stage, risk, days since it was entered, days until it starts, and the households. A number behind
 * a name picks the one of their targets that is insured, a user behind the stage has taken it up.
 */
const samples = `
temporary 3101 0 14 周德贵 徐兰英
temporary 3202 0 10 王宝林/2
entered 3102 1 12 周德贵 朱立军
entered 3101 2 15 徐兰英 吴凤霞 朱立军 何桂香 周德贵 高文斌
entered 3401 2 9 刘长富
entered 3201 3 7 王宝林/1
underwriting 3101 3 12 泽安县丰禾农机专业合作社
entered 3302 4 11 胡建国
underwriting/wangfang 3202 4 10 泽安县清荷生态养殖有限公司
returned 3103 5 6 高文斌
underwriting 3301 5 9 马玉兰 胡建国
unpaid 3203 6 8 吴凤霞
unpaid 3102 8 3 高文斌 朱立军
refused 3104 9 2 何桂香
policy 3102 46 -31 朱立军 周德贵 徐兰英
policy 3301 75 -60 马玉兰
policy 3201 133 -120 王宝林/1
policy 3101 214 -200 高文斌 何桂香
policy 3401 318 -301 刘长富
policy 3202 349 -338 泽安县清荷生态养殖有限公司
policy 3102 374 -365 徐兰英 吴凤霞
policy 3101 771 -760 周德贵
entered 3102 10 16 徐兰英 朱立军
entered 3101 11 16 朱立军
entered 3201 12 14 王宝林/1
returned 3101 13 18 吴凤霞 何桂香
entered 3301 14 20 胡建国
entered 3102 16 20 吴凤霞
entered 3202 17 19 王宝林/2
entered 3101 19 23 何桂香 周德贵 徐兰英
entered 3104 21 25 周德贵
returned 3203 22 26 吴凤霞
entered 3302 24 30 马玉兰
entered 3103 26 30 朱立军 徐兰英
entered 3101 29 33 胡建国
entered 3102 33 37 何桂香
entered 3104 37 40 徐兰英 吴凤霞
returned 3203 39 43 吴凤霞
`;

/** The serial number of the first one. */
const firstSerial = 118;

/** The one that was entered last comes first. */
export function sampleProposals(): Proposal[] {
  const farmers = sampleFarmers();
  const proposals = samples
    .trim()
    .split('\n')
    .map((line, index) => {
      // The line "policy 3201 133 -120 王宝林/1" was entered 133 days ago and has been in force for
      // 120, because a negative start lies in the past. Names take up the rest of the line, so
      // they can't contain spaces.
      const [state, riskcode, entered, start, ...names] = line.split(' ');
      // A stage without a slash leaves the underwriter undefined, which means that nobody has
      // taken the proposal up.
      const [stage, underwriter] = state!.split('/');
      const households = names.map((household) => {
        const [name, target] = household.split('/');
        // The name must match a sample farmer exactly. Otherwise nothing is found and the
        // destructuring below throws.
        const farmer = farmers.find((known) => known.customerBasicInfoDto.customerName === name)!;
        const { customerTargetDtos: targets } = farmer;
        // Targets are counted from one in the table, so "/2" picks targets[1]. The farmer is
        // copied rather than changed, because other lines look up the same farmer and need all of
        // the targets.
        return target ? { ...farmer, customerTargetDtos: [targets[Number(target) - 1]!] } : farmer;
      });
      const dates = { ...period(Number(start)), entry: day(-Number(entered)) };
      // The place in the table decides the number, so a line put in further up shifts all that
      // follow. The losses in sample_losses.ts rely on this: the first policy has index 14, hence
      // serial 132, and its policy number ends in 132 - 101 = 31, the lowest ending that they
      // name. New lines belong at the end of the table.
      const serial = firstSerial + index;
      const proposal = readProposal(stage as Stage, riskcode!, dates, households, serial);
      return { ...proposal, tasks: sampleTasks(stage as Stage, dates.entry, serial, underwriter) };
    });
  // This has to find a policy of risk 3201, or the push below throws. The table holds one, entered
  // 133 days ago, and it gets the endorsement in addition to the tasks of its stage.
  const herd = proposals.find(
    (proposal) => proposal.stage === 'policy' && mainOf(proposal).riskcode === '3201',
  );
  herd!.tasks.push(sampleEndorsement());
  const entered = (proposal: Proposal) => mainOf(proposal).operatedate as string;
  // Dates are text with the year first, so comparing them as text puts them in order of time. The
  // sort is stable: two proposals of the same day stay in the order of the table.
  return proposals.sort((a, b) => entered(b).localeCompare(entered(a)));
}

/**
 * Both the first and the last day are covered, so adding 364 makes 365 days. A start in 14 days
 * gives an end in 378 days and a payment date in 26.
 */
const period = (start: number) => ({
  startdate: day(start),
  enddate: day(start + 364),
  plandate: day(start + 12),
});

/**
 * Builds the record in the shape of the application's query, with the households beside it. The
 * risk must be known and there must be at least one farmer, since the first one stands for the
 * proposer and for the insured.
 */
function readProposal(
  stage: Stage,
  riskcode: string,
  dates: ReturnType<typeof period> & { entry: string },
  farmers: Farmer[],
  serial: number,
): Proposal {
  const { base, coverages: offered } = riskOf(riskcode)!;
  const { templatecode } = base;
  const [item, ...others] = offered;
  // There is one entry per farmer, in the farmers' order, even where a farmer has nothing that
  // fits. The households below pick their rows by that same index.
  const targets = farmers.map((farmer) => targetsOf(farmer, templatecode));
  const quantity = sum(targets.flat().map((target) => target.quantity));
  // The first coverage offered is taken whatever its flag is, and the others only with flag 2.
  // Further coverages with another flag are left out. Each one insures the whole quantity of all
  // households together.
  const coverages = [item!, ...others.filter(({ calculateflag }) => calculateflag === '2')].map(
    (coverage) => coverageOf(coverage, quantity),
  );
  // Adds up the amounts of the lines as they are printed, after rounding, so that the totals agree
  // with what the lines show.
  const total = (key: string) => sum(coverages.map((line) => Number(line[key])));
  const sumamount = total('amount');
  const sumpremium = total('premium');
  const sumnotaxpremium = total('notaxpremium');
  const subsidies = subsidiesOf(sumpremium);
  const areas = sharedAreas(farmers);
  // Levels that the households don't share add no text to the joined address.
  const areaNames = [1, 2, 3, 4, 5].map((level) => areas[`administrationname${level}`] ?? '');
  // The first unit listed for the risk is used, so the dictionary needs at least one for each risk
  // in the table.
  const [unit] = entriesOf('UnitCode', riskcode);
  return {
    stage,
    record: {
      spcflag: ['temporary', 'entered'].includes(stage) ? null : '1',
      tmainQueryDetailRespDto: {
        ...usual,
        ...areas,
        proposalno: proposalNumber(serial, stage === 'temporary'),
        policyno: stage === 'policy' ? `2${3_208_322_026_000_000 + serial - 101}` : '',
        riskcode,
        riskCodeName: base.riskcname,
        classcode: base.classcode,
        classcodename: nameOf('ClassCodeType', base.classcode),
        templatecode,
        startdate: dates.startdate,
        enddate: dates.enddate,
        operatedate: dates.entry,
        inputdate: dates.entry,
        signdate: dates.entry,
        suminsured: farmers.length,
        statquantity: String(quantity),
        statunitcode: unit!.codeCode,
        unitcode: unit!.codeCode,
        unitname: unit!.codecname,
        sumamount,
        sumpremium,
        sumnotaxpremium,
        sumtaxfee: cents(sumpremium - sumnotaxpremium),
      },
      tmainagriDto: { riskcode },
      tfeeQueryDetailRespDtos: { currency: 'CNY', amount: sumamount, premium: sumpremium },
      titemkindMainQueryDetailRespDtos: coverages.filter(({ kindflag }) => kindflag === '1'),
      titemkindAttachQueryDetailRespDtos: coverages.filter(({ kindflag }) => kindflag === '2'),
      tappliQueryDetailjRespDtos: [personOf(farmers[0]!, '2')],
      tinsuredQueryDetailjRespDtos: [personOf(farmers[0]!, '1')],
      taddressQueryDetailRespDtos: [{ addressno: 1, addressname: areaNames.join('') }],
      tsubsidyQueryDetailRespDtos: subsidies,
      tplanQueryDetailRespDtos: planOf(sumpremium, subsidies, dates, stage === 'policy'),
      // They are chosen in the last step, which a temporary save hasn't reached.
      tengageQueryDetailRespDtos: stage === 'temporary' ? undefined : agreementsOf(riskcode, stage),
    },
    households: farmers.flatMap((farmer, index) =>
      targets[index]!.flatMap(({ rows }) => rows).map((row) => ({
        ...row,
        ...holderOf(farmer),
        familyNo: String(index + 1),
        itemName: templatecode === 'T04' ? `${item!.itemcode}-${item!.itemcname}` : 'itemName',
      })),
    ),
  };
}

/** An instalment for the insured, and one for each subsidy. */
function planOf(
  premium: number,
  subsidies: ReturnType<typeof subsidiesOf>,
  { startdate, plandate }: ReturnType<typeof period>,
  isPaid: boolean,
) {
  // The insured pays what the subsidies leave, so the instalments add up to the premium, and
  // differences from rounding the subsidies fall to the insured. With a premium of 100 and
  // subsidies of 40 and 25, the insured's own instalment is 35.
  const subsidised = sum(subsidies.map(({ subsidypremium }) => subsidypremium));
  // Converting the code to a number drops its leading zeros: a subsidy code of 03 would give the
  // reason RS3.
  const payers: [reason: string, name: string, fee: number][] = [
    ['R10', '自缴保费', cents(premium - subsidised)],
    ...subsidies.map(({ subsidycode, subsidyname, subsidypremium }): (typeof payers)[number] => [
      `RS${Number(subsidycode)}`,
      subsidyname,
      subsidypremium,
    ]),
  ];
  // Each instalment is either paid in full or owed in full. As readProposal passes true for the
  // stage policy alone, an unpaid proposal still owes every fee.
  return payers.map(([payreason, payreasonname, planfee]) => ({
    payno: 1,
    currency: 'CNY',
    payreason,
    payreasonname,
    planfee,
    delinquentfee: isPaid ? 0 : planfee,
    paidfee: isPaid ? planfee : 0,
    planstartdate: startdate,
    plandate,
  }));
}

/**
 * These fields are spread into the record first, so a value worked out for the proposal wins over
 * one of the same name here. The hours 0 and 24 count the first and the last day in full, which
 * the 364 days in period depend on.
 */
const usual = {
  comcode: '32083200',
  comName: offices['32083200'],
  makecom: '32083200',
  starthour: 0,
  endhour: 24,
  sumquantity: 100,
  currency: 'CNY',
  edittype: '0',
  edittypename: '新保',
  businesstype1: '01',
  businesstype1name: '中央政策性',
  businessnature: '0',
  businessnaturename: '直接业务',
  handlertype: '01',
  handlertypename: '业务员',
  handler1code: 'lihua',
  tHandler1Name: '李华',
  policytype: '01',
  policytypename: '个人',
  proposaltype: '01',
  proposaltypename: '个人',
  policysort: '2',
  policysortname: '普通',
  coinsflag: '0',
  coinsflagname: '非联/共保',
  arguesolution: '0',
  judicalscope: '中华人民共和国管辖(港澳台除外)',
  repolicyflag: '0',
  inspectionflag: '1',
  notificationflag: '1',
  shareholderflag: '0',
  autotransrenewflag: '2',
  autotransrenewflagname: '转账缴费',
  paymode: '2',
  appflag: '1',
};

/**
 * The proposals that list this agreement have arrays of their own but share this one object, so a
 * change to its fields shows in all of them.
 */
const agreement = {
  clausecode: 'T0001',
  clausename: '出险通知',
  clauses: '发生保险事故后，被保险人应当在48小时内通知保险人。',
  fixedflag: '1',
};

/** Policies of forests have none. */
const agreementsOf = (riskcode: string, stage: Stage) =>
  riskcode.startsWith('33') && stage === 'policy' ? [] : [agreement];

/** The areas in which all households live. */
function sharedAreas(farmers: Farmer[]): Fields {
  // The first household is the measure for the others. An empty list would throw here.
  const [{ customerBasicInfoDto: first }] = farmers as [Farmer];
  // Each level is compared by its code, independently of the others. Households of one town but of
  // different villages keep levels 1 to 4 and lose level 5.
  const shared = [1, 2, 3, 4, 5].filter((level) =>
    farmers.every(
      ({ customerBasicInfoDto: base }) =>
        base[`administration${level}`] === first[`administration${level}`],
    ),
  );
  return Object.fromEntries(
    shared.flatMap((level) => [
      [`administration${level}`, first[`administration${level}`]],
      [`administrationname${level}`, first[`administration${level}Name`]],
    ]),
  );
}

/** What only the coverages of animals and of forests have, by class of insurance. */
const usages: Record<string, Fields> = {
  '32': { coverstyle: '01', coverstylename: nameOf('CoverStyle', '01') },
  '33': { forestuse: '01', forestusename: nameOf('ForestUse', '01') },
};

/**
 * Works out one line of coverage. Amounts become text with two decimals, which the totals in
 * readProposal turn back into numbers. The extra fields are chosen by the first two characters of
 * the kind's code; for a class without an entry in usages, the spread adds nothing.
 */
function coverageOf(coverage: Fields, quantity: number) {
  const amount = quantity * Number(coverage.coverage);
  // The rate is a percentage. For 10 units at 1000 each and a rate of 5, the amount is 10000 and
  // the premium 500. It is rounded before the tax is taken out, and the tax is the difference of
  // the two, so net premium and tax add up to the premium shown.
  const premium = cents((amount * Number(coverage.rate)) / 100);
  const notaxpremium = withoutTax(premium);
  return {
    addressno: 1,
    currency: 'CNY',
    kindcode: coverage.kindcode,
    kindname: coverage.kindcname,
    itemcode: coverage.itemcode,
    itemdetailname: coverage.itemcname,
    ...usages[coverage.kindcode.slice(0, 2)],
    kindflag: coverage.calculateflag,
    flag: '2',
    quantity: String(quantity),
    unitamount: coverage.coverage,
    rate: coverage.rate,
    shortrate: 100,
    shortrateflag: '3',
    shortrateflagname: '不计',
    amount: amount.toFixed(2),
    premium: premium.toFixed(2),
    notaxpremium: notaxpremium.toFixed(2),
    taxfee: cents(premium - notaxpremium).toFixed(2),
    taxflag: '1',
    taxrate: '6.0',
  } as Fields;
}

/**
 * Each rate is a percentage of the whole premium, not of what an earlier subsidy has left, and
 * each result is rounded by itself. planOf relies on these rounded figures.
 */
const subsidiesOf = (premium: number) =>
  subsidyRules['01']!.map(([subsidycode, , subsidyrate, subsidydepartment]) => ({
    comcode: '32083200',
    subsidycode,
    subsidydepartment,
    subsidyname: nameOf('AllowanceType', subsidycode),
    subsidytype: '01',
    subsidytypename: '比例补贴',
    subsidyrate,
    subsidypremium: cents((subsidyrate * premium) / 100),
  }));

/**
 * The same farmer is described twice with this, as proposer with flag 2 and as insured with flag
 * 1.
 */
function personOf(
  { customerCode, customerBasicInfoDto, customerBankInfoDto }: Farmer,
  insuredflag: string,
) {
  // The names taken out here are missing from base, so the fields below have to read them from the
  // variables.
  const { customerType, customerName, identifyNumber, ...base } = customerBasicInfoDto;
  // Birthday, sex and age are read from the digits of an identity number, which a unit's
  // certificate doesn't have. For units the spread of false adds no fields.
  const isUnit = customerType === '2';
  const nature = isUnit ? unitNatureOf(customerName) : '';
  return {
    insuredflag,
    insuredcode: customerCode,
    insuredname: customerName,
    insuredtype: customerType,
    insuredtypename: isUnit ? '单位' : '个人',
    insurednature: isUnit ? '4' : '3',
    insurednaturename: isUnit ? '法人及其他组织' : '自然人',
    identifytype: base.identifyType,
    identifytypename: base.identifyTypecName,
    identifynumber: identifyNumber,
    identifyvaatelidperiod: base.identifyValidperiod,
    countryregions: 'CHN',
    countryregionsname: '中国',
    ...(!isUnit && bornAs(identifyNumber!)),
    artifcompanynature: nature,
    artifcompanynaturename: nameOf('ArtifCompanyNature', nature),
    occupationcode: base.occupation,
    occupationname: base.occupationName,
    mobile: base.phoneNumber,
    linkermobile: base.phoneNumber,
    linkername: base.linkName,
    linkeraddress: base.linkAddress,
    addressprovince: base.administration1?.slice(0, 6),
    addressprovincename: base.administration1Name,
    addressprefecture: base.administration2?.slice(0, 6),
    addressprefecturename: base.administration2Name,
    addresscounty: base.administration3?.slice(0, 6),
    addresscountyname: base.administration3Name,
    insuredaddress: base.mailAddress,
    bank: customerBankInfoDto?.openBank,
    account: customerBankInfoDto?.accountNum,
  };
}

/** What a person's identity number tells, and since when their card is valid. */
function bornAs(number: string) {
  // The birthday stands in the seventh to the fourteenth digit: 19680512 there gives 1968-05-12.
  const birthday = [number.slice(6, 10), number.slice(10, 12), number.slice(12, 14)].join('-');
  // The difference of the years is one too many until this year's birthday, which the age below
  // corrects by comparing month and day as text. Somebody born on 1968-05-12 is 57 on 2026-05-11
  // and 58 a day later.
  const [today, years] = [day(0), Number(day(0).slice(0, 4)) - Number(number.slice(6, 10))];
  // The seventeenth digit is odd for men and even for women.
  const isMale = Number(number[16]) % 2 === 1;
  return {
    sex: isMale ? '1' : '2',
    sexname: isMale ? '男' : '女',
    birthday,
    age: String(today.slice(5) < birthday.slice(5) ? years - 1 : years),
    idstartdate: '2018-06-20',
  };
}

/** The farmer in the rows of what they insure. */
const holderOf = ({ customerBasicInfoDto: base, customerBankInfoDto: bank }: Farmer) => ({
  insuredName: base.customerName,
  identifytype: base.identifyType,
  identifyNumber: base.identifyNumber,
  contactWay: base.phoneNumber,
  bankName: bank?.openBank,
  cardNumber: bank?.accountNum,
  policyPoorFarmerFlag: '1',
});

/** What of a farmer's land, herds or forest a risk insures, and how much that is. */
function targetsOf(farmer: Farmer, template: string): { quantity: number; rows: Fields[] }[] {
  // Greenhouses have no targets of their own. They are among the plots of T01 and are told apart
  // by their unit further down.
  const kind = template === 'T04' ? 'T01' : template;
  return (farmer.customerTargetDtos as Fields[])
    .filter(({ templateCode }) => templateCode === kind)
    .map((target) => {
      if (kind === 'T02') {
        // A herd gets a row for each range of ear labels, and each row repeats the herd's whole
        // quantity.
        const rows = (target.customerTargetEarNoDtoList as Fields[]).map((range) => ({
          breedAddress: target.breedAddress,
          batchNumber: `${range.startEarLab}-${range.endEarLab}`,
          calculateUnit: target.unit,
          quantity: target.quantityNumber,
          age: target.animalAge,
          breedWay: target.breedType,
          groupName: target.groupName,
        }));
        // The quantity is taken from the target once rather than added up over the rows: a herd of
        // 50 with two ranges counts as 50, not 100.
        return { quantity: Number(target.quantityNumber), rows };
      }
      // A forest's list is used whole, without a look at the units. Only a target that has no such
      // list falls back to its plant plots.
      const plots: Fields[] =
        target.customerForestTargetDtoList ??
        // Greenhouses are measured in square metres, fields in 亩.
        target.customerTargetPlantNoDtoList.filter(
          ({ unit }: Fields) => (unit === '9') === (template === 'T04'),
        );
      // The plots are numbered from one within each target, so the numbers repeat across
      // households.
      const rows = plots.map((plot, index) => ({
        areaPlotNo: plot.areaPlotNo,
        areaPlotName: plot.areaPlotName,
        areaPlotNumber: String(index + 1),
        areaPlotAcreage: plot.areaPlotacreage,
        areaPlotInsureAcreage: plot.areaPlotacreage,
        totalInsureAcreage: plot.areaPlotacreage,
        calculateUnit: plot.unit,
        groupName: plot.groupName,
        forestNumber: plot.forestCertificate,
        forestPowerNumber: plot.forestPowerNumber,
        forestAcreage: plot.forestArea,
      }));
      return { quantity: sum(plots.map(({ areaPlotacreage }) => Number(areaPlotacreage))), rows };
    });
}
