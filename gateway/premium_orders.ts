// The orders by which the insured pay their part of a premium: with a code that they scan.
import encodeQR from 'qr';
import { nameOf } from './dictionaries';
import { type Endpoints, pageOf, refuse } from './endpoint';
import { categoryOf } from './policies';
import {
  type Fields,
  findProposal,
  mainOf,
  type Proposal,
  receivePayments,
  selfPaidOf,
} from './proposals';
import type { State } from './state';

const isOrder = (proposal: Proposal) =>
  ['unpaid', 'policy'].includes(proposal.stage) && selfPaidOf(proposal)?.planfee > 0;

function findOrder(state: State, number: string): Proposal | undefined {
  const proposal = findProposal(state, number);
  return proposal && isOrder(proposal) ? proposal : undefined;
}

const isPaid = ({ stage }: Proposal) => stage === 'policy';
const statusOf = (order: Proposal) => (isPaid(order) ? '2' : '0');

function rowOf(order: Proposal) {
  const main = mainOf(order);
  return {
    proposalno: main.proposalno,
    riskcode: main.riskcode,
    riskcname: main.riskCodeName,
    statquatity: Number(main.statquantity),
    unitcname: nameOf('UnitCode', main.statunitcode),
    status: statusOf(order),
    suminsured: main.suminsured,
    sumamount: main.sumamount,
    sumpremium: main.sumpremium,
  };
}

const channels: Record<string, { name: string; colour: string }> = {
  '10': { name: '微信/支付宝', colour: '#2a9d5c' },
  '17': { name: '数字人民币', colour: '#c8402f' },
};

/** A sheet to hold out to the insured. */
function drawCode(order: Proposal, payType: string): string {
  const { proposalno } = mainOf(order);
  const { name, colour } = channels[payType]!;
  const code = encodeQR(`https://pay.example.com/${payType}/${proposalno}`, 'svg', { border: 1 });
  return `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="800" viewBox="0 0 600 800"
    font-family="sans-serif" text-anchor="middle">
    <path fill="#fff" d="M0 0h600v800H0z"/><path fill="${colour}" d="M0 0h600v130H0z"/>
    <text x="300" y="82" font-size="44" fill="#fff">${name}扫码支付</text>
    <svg x="100" y="180" width="400" height="400">${code}</svg>
    <text x="300" y="670" font-size="54" fill="#333">￥${selfPaidOf(order)!.planfee.toFixed(2)}</text>
    <text x="300" y="740" font-size="28" fill="#888">${proposalno}</text>
  </svg>`;
}

/** The sample policies were paid in the afternoon of the day on which they were signed. */
const recordOf = (order: Proposal): Fields => {
  const { proposalno, signdate } = mainOf(order);
  return {
    proposalno,
    payDate: order.paidAt ?? `${signdate} 17:08:40`,
    payNo: `JF${proposalno.slice(-13)}`,
    payStatus: '1',
    paymode: '10',
    premium: selfPaidOf(order)!.planfee.toFixed(2),
  };
};

const orders = '/api/v1/insurance/agriculture/policy/selfpremiumcontrol';
const notFound = '缴费单不存在';

export const premiumOrderEndpoints: Endpoints = {
  [`POST ${orders}/selfOrderControlForApp`]: ({ body, state }) => {
    receivePayments(state);
    const found = state.proposals.filter(
      (proposal) =>
        isOrder(proposal) &&
        mainOf(proposal).proposalno.includes(body.proposalno?.trim() ?? '') &&
        (!body.status || body.status === statusOf(proposal)) &&
        (!body.riskcategory || body.riskcategory === `0${categoryOf(proposal)}`),
    );
    return {
      payPolicyInfoForAppPageInfo: pageOf(found.map(rowOf), body.pageNum, body.pageSize, 0),
    };
  },

  [`POST ${orders}/getScanCodeImgAgri`]: ({ body: { proposalno, payType }, state }) => {
    const order = findOrder(state, proposalno);
    if (!order) return refuse(notFound);
    if (isPaid(order)) return refuse('该投保单已缴费');
    if (!(payType in channels)) return refuse('不支持的支付方式');
    order.isCodeShown = true;
    const fileid = `Q${payType}${proposalno}`;
    const content = drawCode(order, payType);
    state.files.set(fileid, { name: `${fileid}.svg`, type: 'image/svg+xml', content });
    return { fileid };
  },

  [`POST ${orders}/paymentRecordsQuery`]: ({ body, state }) => {
    const order = findOrder(state, body.proposalno);
    return order && isPaid(order) ? recordOf(order) : refuse('没有缴费记录');
  },

  [`POST ${orders}/closeWaitPayInfo`]: ({ body, state }) => {
    const order = findOrder(state, body.proposalno);
    if (!order) return refuse(notFound);
    if (isPaid(order)) return refuse('该投保单已缴费，不能关闭');
    state.proposals.splice(state.proposals.indexOf(order), 1);
    return {};
  },
};
