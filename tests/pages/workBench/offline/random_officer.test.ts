import { tryCorrections } from '../../../support/random_officer';
import { OfflineOfficer } from './officer/offline_officer';

tryCorrections({
  'offline proposals': {
    seeds: 4,
    length: 25,
    newOfficer: (gateway) => new OfflineOfficer(gateway),
  },
});
