// The proposals whose insured objects the field staff still have to look at.
import { isWithin } from './dates';
import { type Endpoints, pageOf } from './endpoint';
import { branchOf, offices } from './offices';
import { plotsOf } from './plots';
import { applicantOf, type Fields, mainOf, type Proposal, type Stage } from './proposals';
import type { State } from './state';

/** What can still be changed, as the list marks it. */
const flags: Partial<Record<Stage, string>> = { temporary: '0', entered: '0', returned: '2' };

function rowOf(state: State, proposal: Proposal): Fields {
  const { record, stage } = proposal;
  const main = mainOf(proposal);
  // The levels that have a code, from the widest area to the narrowest. If levels 1 to 4 are
  // filled, the address joins four names, and the last entry makes level 4 the proposal's own
  // area.
  const areas = [1, 2, 3, 4, 5].filter((level) => main[`administration${level}`]);
  const applicant = applicantOf(proposal);
  // Only the first item is listed. Without any, `item` is undefined and the row still gets one
  // entry, with empty fields.
  const [item] = record.titemkindMainQueryDetailRespDtos ?? [];
  return {
    proposalno: main.proposalno,
    appliname: applicant.insuredname,
    identifyno: applicant.identifynumber,
    addressname: areas.map((level) => main[`administrationname${level}`]).join(''),
    adminstration: main[`administration${areas.at(-1)}`],
    adminstrationname: main[`administrationname${areas.at(-1)}`],
    cityName: main.administrationname2,
    comcode: main.comcode,
    comname: offices[main.comcode],
    riskcode: main.riskcode,
    riskname: main.riskCodeName,
    businesstype1: main.businesstype1,
    templatecode: main.templatecode,
    templatename: main.classcodename,
    suminsured: main.suminsured,
    statquantity: main.statquantity,
    statunitcode: main.statunitcode,
    statunitname: main.unitname,
    policytype: main.policytype,
    underwriteflag: flags[stage],
    updatetime: `${main.operatedate} 09:30:00`,
    landCount: plotsOf(state, main.proposalno).length,
    materialCount: state.photos.filter(({ businessno }) => businessno === main.proposalno).length,
    itemList: [{ itemcode: item?.itemcode, itmdetailname: item?.itemdetailname }],
  };
}

function isWanted(row: Fields, query: Fields): boolean {
  // With `lowerComcode` set to '1' every office whose code starts with the branch's counts,
  // otherwise just the office itself.
  const isInOffice =
    query.lowerComcode === '1'
      ? row.comcode.startsWith(branchOf(query.comcode))
      : row.comcode === query.comcode;
  // An empty `templatecodeList` lets no row through, whereas an empty policy type or flag doesn't
  // filter. The time is cut to its first ten characters, the date. The search keys are lowercased
  // because the query says `appliName` and the row `appliname`. A missing search text becomes '',
  // which every string contains, but a row without the field itself drops out.
  return (
    isInOffice &&
    query.templatecodeList.includes(row.templatecode) &&
    (!query.policyType || query.policyType === row.policytype) &&
    (!query.underwriteflag || query.underwriteflag === row.underwriteflag) &&
    isWithin(row.updatetime.slice(0, 10), query.updateTimeStart, query.updateTimeEnd) &&
    ['proposalno', 'appliName', 'identifyno'].every((key) =>
      row[key.toLowerCase()]?.includes(query[key] ?? ''),
    )
  );
}

export const inspectionEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/proposal/getStandardlList': ({ body, state }) => {
    // Stages without a flag go first, before rowOf counts plots and photos for them. The flag '0'
    // passes this test, being a non-empty string. isWanted needs the finished row, so it comes
    // after the mapping.
    const rows = state.proposals
      .filter(({ stage }) => flags[stage])
      .map((proposal) => rowOf(state, proposal))
      .filter((row) => isWanted(row, body));
    // Paging comes last, so pages are cut from the wanted rows only.
    return { appQueryStandradBaseDtoPageInfo: pageOf(rows, body.pageNum, body.pageSize) };
  },
};
