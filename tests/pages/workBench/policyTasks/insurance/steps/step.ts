// What the tests of the proposal editor's steps share.
import { vi } from 'vitest';
import type { ScreenRoute } from '@/controller/router/screen_route';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import {
  ProposalEditor,
  type StepState,
} from '@/pages/workBench/policyTasks/insurance/steps/proposal_editor';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { newRoute, startState } from '../../../../../support/screens';

/** The editor of a new proposal for ten 亩 of wheat. */
export function wheatEditor(): ProposalEditor {
  const proposal = ProposalSaveReq.init();
  Object.assign(proposal.tmainQueryDetailRespDto!, {
    riskcode: '3102',
    classcode: '31',
    templatecode: 'T01',
    comcode: '32083200',
    statquantity: '10.0',
    startdate: '2024-02-20',
    enddate: '2025-02-18',
  });
  proposal.titemkindMainQueryDetailRespDtos = [coverage('310201', { unitamount: '950' })];
  return new ProposalEditor(proposal, []);
}

export const coverage = (kindcode: string, fields: Partial<PrpTitemkindMain> = {}) =>
  PrpTitemkindMain.with({
    kindcode,
    kindname: '小麦保险',
    itemcode: '1003',
    itemdetailname: '小麦',
    unitamount: '200',
    rate: '3.5',
    shortrate: 100,
    ...fields,
  });

/** A step without its markup. */
export function open<S extends StepState>(
  type: new (route: ScreenRoute, editor: ProposalEditor) => S,
  editor: ProposalEditor,
): S {
  return startState(new type(newRoute(), editor));
}

/** Takes an entry of the picker that `act` opens; gives the names of all. */
export async function choose(code: string, act: () => unknown): Promise<(string | null)[]> {
  const names = new Promise<(string | null)[]>((resolve) => {
    vi.spyOn(OVKCupertinoPick, 'dropSingleSelect').mockImplementationOnce(
      async (callback, items) => {
        await callback(items.find(({ chipCode }) => chipCode === code)!);
        resolve(items.map(({ chipName }) => chipName));
      },
    );
  });
  await act();
  return names;
}
