import { useSignedInGateway } from '../../../../support/gateway';
import { tryCorrections } from '../../../../support/random_officer';
import { signInUser } from '../../../../support/screens';
import { FarmerOfficer } from './officer/farmer_officer';

tryCorrections({
  farmers: {
    seeds: 10,
    length: 25,
    newOfficer: async () => {
      await signInUser();
      return new FarmerOfficer(await useSignedInGateway());
    },
  },
});
