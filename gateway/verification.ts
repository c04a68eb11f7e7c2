// Policyholders confirm their proposals with a code that they get by text message.
import { smsCode } from './captcha';
import { day, isWithin } from './dates';
import { type Endpoints, pageOf, refuse } from './endpoint';
import { branchOf } from './offices';
import {
  applicantOf,
  type Fields,
  findProposal,
  mainOf,
  type Proposal,
  proposalNumber,
} from './proposals';
import type { State } from './state';

/** What became of the message to a proposal's policyholder. */
export interface Verification {
  isSent: boolean;
  isVerified?: boolean;
}

/** By the number of the proposal. */
export const sampleVerifications = () =>
  new Map<string, Verification>(
    Object.entries({ 124: true, 126: false, 127: false, 130: true }).map(([serial, isVerified]) => [
      proposalNumber(Number(serial), false),
      { isSent: true, isVerified },
    ]),
  );

/** 刘长富 has given this one up. */
const deadNumber = '15271049746';

function rowOf(state: State, proposal: Proposal) {
  const { proposalno } = mainOf(proposal);
  const policyholder = applicantOf(proposal);
  const verification = state.verifications.get(proposalno);
  const [sendstatus, sendstatusname] = !verification
    ? ['0', '未发送']
    : verification.isSent
      ? ['1', '发送成功']
      : ['2', '发送失败'];
  return {
    proposalno,
    appliinsuredname: policyholder.insuredname,
    appliidentifytype: policyholder.identifytype,
    appliidentifytypename: policyholder.identifytypename,
    appliidentifynumber: policyholder.identifynumber,
    applimobile: policyholder.mobile,
    sendstatus,
    sendstatusname,
  };
}

function search(state: State, query: Fields): Proposal[] {
  return state.proposals.filter((proposal) => {
    const { proposalno, comcode, startdate } = mainOf(proposal);
    const { isSent = false, isVerified = false } = state.verifications.get(proposalno) ?? {};
    return (
      !['temporary', 'policy'].includes(proposal.stage) &&
      (!query.sendflag || (query.sendflag === '1') === isSent) &&
      (!query.sendstatus || (query.sendstatus === '1') === isVerified) &&
      comcode.startsWith(branchOf(query.comcode ?? '')) &&
      proposalno.includes(query.proposalno ?? '') &&
      (applicantOf(proposal).insuredname ?? '').includes(query.appliname ?? '') &&
      isWithin(startdate, query.startdatebegin, query.startdateend)
    );
  });
}

/** Sends a policyholder the code. */
function send(state: State, proposalno: string) {
  const proposal = findProposal(state, proposalno);
  if (!proposal) return refuse('投保单不存在');
  const { mobile } = applicantOf(proposal);
  const isSent = !!mobile && mobile !== deadNumber;
  const known = state.verifications.get(proposalno);
  state.verifications.set(proposalno, { ...known, isSent });
  if (isSent) state.textMessages.push(proposalno);
  return isSent ? { rtnCode: '0000', rtnMsg: '发送成功' } : refuse('手机号码为空号，请核实');
}

const agriculture = '/temp/api/v1/insurance/agriculture';

export const verificationEndpoints: Endpoints = {
  [`POST ${agriculture}/agrielecplatform/queryListToVerification`]: ({ body, state }) => {
    const rows = search(state, body).map((proposal) => rowOf(state, proposal));
    return { queryListToVerificationDtos: pageOf(rows, body.pageNum, body.pageSize, 0) };
  },

  [`POST ${agriculture}/business/getIssueCode`]: ({
    body: { checkflag, getIssueCodeDtos },
    state,
  }) => {
    if (checkflag === '1' && getIssueCodeDtos.length > 1) {
      return refuse('同时发送至分户时只能选择一条投保单');
    }
    return {
      getIssueCodeResultDtos: getIssueCodeDtos.map(({ proposalno }: Fields) => ({
        proposalno,
        ...send(state, proposalno),
      })),
    };
  },

  [`POST ${agriculture}/business/saveIssueCode`]: ({ body: { proposalno, issuecode }, state }) => {
    const verification = state.verifications.get(proposalno);
    if (!verification?.isSent) return refuse('请先发送验证码');
    if (issuecode !== smsCode) return refuse('验证码错误，请重新输入');
    verification.isVerified = true;
    return { rtnMsg: '验证成功' };
  },

  // The message leads to the documents; so far everybody has read two of them.
  [`POST ${agriculture}/ciagrinsurepublicityresponse/getReadrecordByProposalno`]: ({
    query: { proposalno = '' },
    state,
  }) =>
    state.verifications.get(proposalno)?.isSent
      ? ['2', '4'].map((eletype) => ({
          proposalno,
          eletype,
          createdate: day(0),
          validstatus: '1',
        }))
      : [],
};
