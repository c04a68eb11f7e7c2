import { useSignedInGateway } from '../../../../support/gateway';
import { tryCorrections } from '../../../../support/random_officer';
import { signInUser } from '../../../../support/screens';
import { TemporaryOfficer } from './officer/temporary_officer';

tryCorrections({
  'temporary records': {
    seeds: 10,
    length: 25,
    newOfficer: async () => {
      await signInUser();
      return new TemporaryOfficer(await useSignedInGateway());
    },
  },
});
