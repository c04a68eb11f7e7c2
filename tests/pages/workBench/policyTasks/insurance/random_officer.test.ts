import { OfflineService } from '@/services/workbench/offline/offline_service';
import type { SampleGateway } from '../../../../support/gateway';
import { tryCorrections } from '../../../../support/random_officer';
import { recordToasts } from '../../../../support/toasts';
import type { Insurance } from './officer/proposal_in_hand';
import { ProposalOfficer } from './officer/proposal_officer';

const work = (insurance: Insurance) => ({
  seeds: 2,
  length: 25,
  newOfficer: async ({ state }: SampleGateway) => {
    await OfflineService.creatTable();
    return new ProposalOfficer(state, insurance, recordToasts());
  },
});

const growers = ['周德贵', '徐兰英', '刘长富', '吴凤霞', '朱立军'];

tryCorrections({
  wheat: work({
    riskcode: '3102',
    kindcodes: ['310201', '310202'],
    units: ['1', '9'],
    farmers: growers,
  }),
  cooperatives: work({
    riskcode: '3102',
    kindcodes: ['310201'],
    units: ['1', '9'],
    farmers: ['泽安县丰禾农机专业合作社', '新圩粮食专业合作社', '大塘粮食专业合作社'],
  }),
  greenhouses: work({
    riskcode: '3401',
    kindcodes: ['340101', '340103'],
    units: ['1', '9', '10'],
    farmers: growers,
  }),
  herds: work({
    riskcode: '3201',
    kindcodes: ['320101'],
    units: ['2', '3'],
    farmers: ['王宝林', '孙广才', '吴凤霞'],
  }),
  forest: work({
    riskcode: '3301',
    kindcodes: ['330101'],
    units: ['1', '8'],
    farmers: ['马玉兰', '胡建国'],
  }),
});
