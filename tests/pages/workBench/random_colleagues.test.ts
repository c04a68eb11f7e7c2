// Two users change the same record at random, save it, lose answers, end the page, and take back what they
// have left or don't. Nothing that one of them has changed vanishes unless the other has agreed, and nobody
// is warned when only one of them has changed anything.
import { TengageSaveReqDto } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { tryCorrections } from '../../support/random_officer';
import { editors, prepareEditors } from './editors';
import { type Changeable, TwoOfficers } from './two_officers';

const changeables: Record<string, Changeable> = {
  'a farmer': {
    of: ({ customerBasicInfoDto: record, customerTargetDtos: [land] }) => ({
      record,
      lines: land.customerTargetPlantNoDtoList,
    }),
    field: 'mailAddress',
    name: 'areaPlotName',
    value: 'areaPlotacreage',
  },
  'a temporary record': {
    of: (record) => ({ record, lines: record.subjectMatterLists }),
    field: 'sumquantity',
    name: 'itemcname',
    value: 'rate',
  },
  'a proposal': {
    of: ({ proposal }) => ({
      record: proposal.tmainQueryDetailRespDto,
      lines: proposal.tengageQueryDetailRespDtos,
    }),
    field: 'datacollectionbasis',
    name: 'clausename',
    value: 'clauses',
    newLine: () => TengageSaveReqDto.with({ clauses: '' }),
    // A temporary one gets another number.
    numberOf: ({ proposals }) =>
      proposals.find(({ stage }) => stage === 'entered')!.record.tmainQueryDetailRespDto.proposalno,
  },
  'a survey': {
    of: (record) => ({ record, lines: record.gisinfolist }),
    field: 'estimateloss',
    beside: 'lossesnumber',
    name: 'checkaddress',
    value: 'longitude',
  },
  'a registration': {
    of: (record) => ({ record, lines: record.households }),
    field: 'remark',
    name: 'landparcelnumber',
    value: 'lossamount',
  },
  'an adjustment': {
    of: ({ facts, adjustment }) => ({ record: facts, lines: adjustment.prplvirturlitemDtos }),
    field: 'damageinsured',
    name: 'familyname',
    value: 'lossamount',
  },
  'a quick claim': {
    of: (claim) => ({ record: claim.prplQuickCheckDto, lines: claim.prplQuickHouseHoldDtos }),
    field: 'estimateLoss',
    beside: 'affectedArea',
    name: 'familyname',
    value: 'lossamount',
  },
};

const works = Object.entries(changeables).map(([name, changeable]) => {
  const newOfficer = async (gateway: ConstructorParameters<typeof TwoOfficers>[0]) => {
    await prepareEditors();
    return new TwoOfficers(gateway, editors[name]!, changeable);
  };
  return [name, { seeds: 4, length: 12, newOfficer }] as const;
});

tryCorrections(Object.fromEntries(works));
