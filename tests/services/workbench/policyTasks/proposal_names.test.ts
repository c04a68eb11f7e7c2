/*
 * Checks that ProposalNames.translate completes a proposal in place, which is why its result is
 * ignored and the proposal itself is compared. With the gateway it looks up names for codes and
 * fills in missing dates and units; without a network it must leave names and units as they were.
 */
import { expect, test } from 'vitest';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { ProposalNames } from '@/services/workbench/policyTasks/proposal_names';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';

/**
 * paymodename does not fit paymode '2' in the gateway, so the first test can see it replaced and
 * the second can see it survive. signdate is already set and must stay, while operatedate is
 * absent and gets a value.
 */
const stored = {
  tmainQueryDetailRespDto: {
    riskcode: '3201',
    paymode: '2',
    paymodename: '旧名',
    arguesolution: '8',
    arbitboardname: '3208',
    signdate: '2026-05-01',
  },
  tmainagriDto: { forestry: '02' },
  tappliQueryDetailjRespDtos: [{ otherpersonidentifytype: '01' }],
  tbeneficialownerDtos: [{ identitytype: '03' }],
};

test('a stored proposal gets the names of its codes, and the dates and the unit that it lacks', async () => {
  await useSignedInGateway();
  const proposal = ProposalSaveReq.fromJson(stored);
  await ProposalNames.translate(proposal);
  expect(proposal).toMatchObject({
    tmainQueryDetailRespDto: {
      paymodename: '按单位保险金额确定',
      arguesolutionname: '',
      arbitboardcname: '淮安仲裁委员会',
      awardfillname: '',
      signdate: '2026-05-01',
      operatedate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
      statunitcode: '2',
      statunitname: '头',
      unitcode: '2',
      unitname: '头',
    },
    tmainagriDto: { forestryname: '集体林' },
    tappliQueryDetailjRespDtos: [{ otherpersonidentifytypename: '居民身份证' }],
    tbeneficialownerDtos: [{ identifytypename: '护照' }],
  });
});

test('without a network names and units stay as they are', async () => {
  answerRequests(() => Response.error());
  const proposal = ProposalSaveReq.fromJson(stored);
  await ProposalNames.translate(proposal);
  expect(proposal.tmainQueryDetailRespDto).toMatchObject({
    paymodename: '旧名',
    statunitcode: '',
    unitcode: '',
  });
});
