import { tryCorrections } from '../../../../support/random_officer';
import { TemporaryOfficer } from './officer/temporary_officer';

tryCorrections({
  'temporary records': {
    seeds: 10,
    length: 25,
    newOfficer: (gateway) => new TemporaryOfficer(gateway),
  },
});
