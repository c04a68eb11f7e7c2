// The map with the plots of a proposal, and the number that plots and photos are kept under.

import { areaName, lastAdministration } from '@/model/common/administration_model';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import {
  ProductKindBaseDto,
  subjectNames,
} from '@/model/workbench/policyTasks/product_kind_base_dto';
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { openMap } from '@/services/workbench/open_map';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { takeArrived } from '../temporary/arrived_record';
import type { OpenedProposal } from './load_proposal';
import { applicantOf } from './proposal_persons';
import type { ProposalEditor } from './steps/proposal_editor';

/** Gives a proposal a number before its first save; false, after a message, when it can't have one. */
export async function reserveNumber(editor: ProposalEditor): Promise<boolean> {
  const main = editor.proposal.tmainQueryDetailRespDto!;
  if (main.proposalno) return true;
  const appliname = applicantName(editor);
  if (!appliname) return false;
  const record = TemporarySaveReq.fromJson(main.toJson());
  assign(record, {
    appliname,
    sumquantity: main.suminsured,
    subjectMatterLists: subjectMatters(editor.proposal),
  });
  if (editor.isReserving && !(await takeArrived(record, record))) return false;
  editor.isReserving = true;
  const number = record.reservationNo || (await TemporaryService.save(record));
  editor.isReserving = number === null;
  main.proposalno = number ?? '';
  return main.proposalno !== '';
}

/** Ends when the user has left the map. */
export async function openProposalMap(opened: OpenedProposal): Promise<void> {
  const appliname = applicantName(opened);
  if (!appliname) return;
  const main = opened.proposal.tmainQueryDetailRespDto!;
  await openMap({
    type: '1',
    area: lastAdministration(main),
    province: main.administration1 ?? '',
    proposalno: main.proposalno,
    administrationname: areaName(main),
    appliname,
    businesstype1name: main.businesstype1name,
    classname: main.classcodename,
    subjectMatterLists: subjectNames(subjectMatters(opened.proposal)),
    riskname: main.riskCodeName,
    city: main.administrationname2 ?? '',
  });
}

function applicantName({ proposal, households }: OpenedProposal): string {
  const name = applicantOf(proposal)?.insuredname || households[0]?.customerName || '';
  if (!name) Alert('请填写投保人名称');
  return name;
}

const subjectMatters = (proposal: ProposalSaveReq): ProductKindBaseDto[] =>
  proposal.coverages.map((line) =>
    ProductKindBaseDto.with({
      kindcode: line.kindcode,
      kindcname: line.kindname,
      itemcname: line.itemdetailname,
      itemcode: line.itemcode,
      rate: line.rate,
      coverage: line.unitamount,
      calculateflag: line.calculateflag ?? proposal.calculateflagOf(line),
    }),
  );
