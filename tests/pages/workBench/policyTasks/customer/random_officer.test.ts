import { tryCorrections } from '../../../../support/random_officer';
import { FarmerOfficer } from './officer/farmer_officer';

tryCorrections({
  farmers: {
    seeds: 10,
    length: 25,
    hasHabits: true,
    newOfficer: (gateway) => new FarmerOfficer(gateway),
  },
});
