// The insurer's store of proposals, from the first temporary save to the policy.
import { now } from './dates';
import type { State } from './state';
import type { UnderwritingTask } from './underwriting';

/**
 * What a proposal goes through, with its codes in lists and in the dictionary "TOperateType". A
 * policy is due for renewal when its last day comes near.
 */
export const stages = {
  temporary: '0',
  entered: '0',
  /** By the underwriters, for changes. */
  returned: '2',
  underwriting: '9',
  refused: '4',
  /** Underwritten, but the insured haven't paid yet. */
  unpaid: '3',
  policy: '1',
};

export type Stage = keyof typeof stages;

/** Whether nothing is left to do for whoever entered the proposal. */
export const isDone = (stage: Stage) => stage === 'unpaid' || stage === 'policy';

// biome-ignore lint/suspicious/noExplicitAny: an object with the application's keys
export type Fields = Record<string, any>;

/** A proposal as the application saves and reads it. */
export interface ProposalRecord {
  /** With the numbers of the proposal and of its policy. */
  tmainQueryDetailRespDto: Fields;
  titemkindMainQueryDetailRespDtos?: Fields[];
  titemkindAttachQueryDetailRespDtos?: Fields[];
  tappliQueryDetailjRespDtos?: Fields[];
  tinsuredQueryDetailjRespDtos?: Fields[];
  tplanQueryDetailRespDtos?: Fields[];
  tsubsidyQueryDetailRespDtos?: Fields[];
  tengageQueryDetailRespDtos?: Fields[];
  [key: string]: unknown;
}

export interface Proposal {
  stage: Stage;
  /** Whether the insured have been shown the code to pay their part by. */
  isCodeShown?: boolean;
  /** When they paid; that of the sample policies is made up when it is asked for. */
  paidAt?: string;
  record: ProposalRecord;
  /** A row for each plot, and for each range of ear tags, that a household insures. */
  households: Fields[];
  /** What the underwriters have had of it, the latest last. */
  tasks?: UnderwritingTask[];
}

type Recorded = Pick<Proposal, 'record'>;

export const mainOf = ({ record }: Recorded) => record.tmainQueryDetailRespDto;

export const applicantOf = ({ record }: Recorded): Fields =>
  record.tappliQueryDetailjRespDtos?.[0] ?? {};

/** Who stands for all that are insured. */
export const insuredPersonOf = ({ record }: Recorded): Fields =>
  record.tinsuredQueryDetailjRespDtos?.[0] ?? {};

/** The main ones come first. */
export const coveragesOf = ({ record }: Recorded): Fields[] => [
  ...(record.titemkindMainQueryDetailRespDtos ?? []),
  ...(record.titemkindAttachQueryDetailRespDtos ?? []),
];

/** By its own number or by that of its policy. */
export const findProposal = (state: State, number: string): Proposal | undefined =>
  number
    ? state.proposals.find((proposal) => {
        const { proposalno, policyno } = mainOf(proposal);
        return proposalno === number || policyno === number;
      })
    : undefined;

/** What the insured pay themselves of the premium. */
export const selfPaidOf = ({ record }: Recorded): Fields | undefined =>
  record.tplanQueryDetailRespDtos?.find(({ payreason }) => payreason === 'R10');

/** An underwritten proposal waits for what the insured pay themselves, if that is anything. */
export function approve(proposal: Proposal): void {
  if (selfPaidOf(proposal)?.planfee > 0) proposal.stage = 'unpaid';
  else issue(proposal);
}

/** Makes a policy of a proposal that is underwritten and paid. */
function issue(proposal: Proposal): void {
  const main = mainOf(proposal);
  main.policyno = main.proposalno.replace(/^(T|131)/, '2');
  proposal.stage = 'policy';
}

/** Whoever was shown the code has paid by the time that somebody looks again. */
export function receivePayments(state: State): void {
  for (const proposal of state.proposals) {
    if (proposal.stage !== 'unpaid' || !proposal.isCodeShown) continue;
    const instalment = selfPaidOf(proposal)!;
    Object.assign(instalment, { paidfee: instalment.planfee, delinquentfee: 0 });
    proposal.paidAt = now();
    issue(proposal);
  }
}

/** "T…" for a temporary save, else "131…". */
export const proposalNumber = (serial: number, isTemporary: boolean) =>
  `${isTemporary ? 'T' : '131'}${3_208_322_026_000_000 + serial}`;

/** Hands a proposal what was collected under another number, that of a temporary record or save. */
export function takeOver(state: State, from: string, proposalno: string): void {
  for (const photo of state.photos) if (photo.businessno === from) photo.businessno = proposalno;
  for (const plot of state.plots.values()) {
    if (plot.beforePolicyNum === from) plot.beforePolicyNum = proposalno;
  }
}
