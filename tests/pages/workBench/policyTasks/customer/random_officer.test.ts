import { tryCorrections } from '../../../../support/random_officer';
import { FarmerOfficer } from './officer/farmer_officer';

tryCorrections({
  farmers: {
    seeds: 10,
    length: 25,
    newOfficer: (gateway) => new FarmerOfficer(gateway),
  },
});
