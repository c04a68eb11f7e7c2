// Whom a proposal insures is put up for public notice, and those named there can object.
import { day, isWithin } from './dates';
import { type Endpoints, pageOf, refuse } from './endpoint';
import { cents, sum } from './money';
import {
  applicantOf,
  type Fields,
  findProposal,
  insuredPersonOf,
  mainOf,
  type Proposal,
  proposalNumber,
  selfPaidOf,
} from './proposals';
import type { State } from './state';

export interface Publicity {
  publicitynumber: string;
  publicitydate: string;
  publicityenddate: string;
  /** By the name of the insured who raised it. */
  objections: Record<string, string>;
}

/** How long a list hangs out. */
const days = 7;

const publicityOf = (serial: number, start: number): Publicity => ({
  publicitynumber: `GS${day(start).replaceAll('-', '')}${String(serial).padStart(4, '0')}`,
  publicitydate: day(start),
  publicityenddate: day(start + days),
  objections: {},
});

/** By the number of the proposal. */
export const samplePublicities = () =>
  new Map<string, Publicity>([
    [
      proposalNumber(121, false),
      {
        ...publicityOf(17, -2),
        objections: {
          吴凤霞: '荷花荡西田实际承包面积为5.1亩，与公示不符，请核实。',
          何桂香: '湖滨圩田今年已流转给他人耕种，不应由本人投保。',
        },
      },
    ],
    [proposalNumber(124, false), publicityOf(16, -3)],
    [proposalNumber(130, false), publicityOf(12, -8)],
  ]);

function rowOf(state: State, proposal: Proposal) {
  const { proposalno } = mainOf(proposal);
  const publicity = state.publicities.get(proposalno);
  const { objections, ...shown } = publicity ?? {};
  return {
    ...shown,
    proposalno,
    appliname: applicantOf(proposal).insuredname,
    insuredname: insuredPersonOf(proposal).insuredname,
    status: publicity ? '0' : '1',
  };
}

function search(state: State, query: Fields): Proposal[] {
  return state.proposals.filter((proposal) => {
    const { proposalno, startdate, enddate } = mainOf(proposal);
    const applicant = applicantOf(proposal);
    const insured = insuredPersonOf(proposal);
    const wanted = {
      proposalno,
      applicode: applicant.insuredcode,
      appliname: applicant.insuredname,
      insuredcode: insured.insuredcode,
      insuredname: insured.insuredname,
    };
    return (
      proposal.stage !== 'temporary' &&
      Object.entries(wanted).every(([key, value]) => (value ?? '').includes(query[key] ?? '')) &&
      isWithin(startdate, query.startdatestart, query.startdateend) &&
      isWithin(enddate, query.enddatestart, query.enddateend)
    );
  });
}

const areaOf = (rows: Fields[]) =>
  sum(rows.map((row) => Number(row.areaPlotInsureAcreage ?? row.quantity)));

/** What an insured person objects to, with their part of the proposal. */
function objectionOf(proposal: Proposal, publicity: Publicity, insuredname: string) {
  const { sumpremium } = mainOf(proposal);
  const rows = proposal.households.filter((row) => row.insuredName === insuredname);
  const quantity = areaOf(rows);
  const part = quantity / areaOf(proposal.households);
  return {
    publicitynumber: publicity.publicitynumber,
    publicitydate: `${publicity.publicitydate} 16:20:35`,
    context: publicity.objections[insuredname],
    insuredname,
    linknumber: rows[0]?.contactWay,
    identifynumber: rows[0]?.identifyNumber,
    quality: String(quantity),
    premium: cents(sumpremium * part).toFixed(2),
    insuredpremium: cents((selfPaidOf(proposal)?.planfee ?? 0) * part).toFixed(2),
  };
}

const agriculture = '/temp/api/v1/insurance/agriculture';

export const publicityEndpoints: Endpoints = {
  [`POST ${agriculture}/publicity/findPublicityList`]: ({ body, state }) => {
    const rows = search(state, body).map((proposal) => rowOf(state, proposal));
    return { publicityQueryListRespDtoPageInfo: pageOf(rows, body.pageNum, body.pageSize, 0) };
  },

  [`POST ${agriculture}/ciagrinsurepublicityresponse/getInsurePublicity`]: ({
    query: { proposalno = '' },
    state,
  }) => {
    const proposal = findProposal(state, proposalno);
    if (!proposal) return refuse('投保单不存在');
    if (proposal.households.length === 0) return refuse('投保单没有分户清单，不能发起公示');
    state.publicities.set(proposalno, publicityOf(++state.lastPublicity, 0));
    return { rtnMsg: '公示发起成功' };
  },

  [`POST ${agriculture}/ciagrpublicityquestion/queryByPublicityNumber`]: ({
    query: { publicitynumber },
    state,
  }) => {
    for (const [proposalno, publicity] of state.publicities) {
      const proposal = findProposal(state, proposalno);
      if (!proposal || publicity.publicitynumber !== publicitynumber) continue;
      return {
        ciagrpublicityquestionDtoList: Object.keys(publicity.objections).map((name) =>
          objectionOf(proposal, publicity, name),
        ),
      };
    }
    return refuse('公示编号不存在');
  },
};
