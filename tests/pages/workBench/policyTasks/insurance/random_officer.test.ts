import { useSignedInGateway } from '../../../../support/gateway';
import { tryCorrections } from '../../../../support/random_officer';
import { signInUser } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';
import { habits, type Insurance, ProposalOfficer } from './officer/officer';

const work = (insurance: Insurance) => ({
  habits,
  seeds: 5,
  length: 25,
  newOfficer: async () => {
    await signInUser();
    const { state } = await useSignedInGateway();
    return new ProposalOfficer(state, insurance, recordToasts());
  },
});

tryCorrections({
  wheat: work({
    riskcode: '3102',
    templatecode: 'T01',
    kindcodes: ['310201', '310202'],
    units: ['1', '9'],
  }),
  greenhouses: work({
    riskcode: '3401',
    templatecode: 'T04',
    kindcodes: ['340101', '340103'],
    units: ['1', '9', '10'],
  }),
});
