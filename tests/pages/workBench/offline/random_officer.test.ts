import { useSignedInGateway } from '../../../support/gateway';
import { tryCorrections } from '../../../support/random_officer';
import { signInUser } from '../../../support/screens';
import { OfflineOfficer } from './officer/offline_officer';

tryCorrections({
  'offline proposals': {
    seeds: 4,
    length: 25,
    newOfficer: async () => {
      await signInUser();
      return new OfflineOfficer(await useSignedInGateway());
    },
  },
});
