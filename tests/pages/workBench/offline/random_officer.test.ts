import { tryCorrections } from '../../../support/random_officer';
import { OfflineOfficer } from './officer/offline_officer';

tryCorrections({
  'offline proposals': {
    seeds: 4,
    length: 25,
    hasHabits: true,
    newOfficer: (gateway) => new OfflineOfficer(gateway),
  },
});
