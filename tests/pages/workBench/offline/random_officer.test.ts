import { beforeEach, vi } from 'vitest';
import { tryCorrections } from '../../../support/random_officer';
import { OfflineOfficer } from './officer/offline_officer';

// What is saved offline is numbered by the time.
beforeEach(() => vi.useRealTimers());

tryCorrections({
  'offline proposals': {
    seeds: 4,
    length: 25,
    newOfficer: (gateway) => new OfflineOfficer(gateway),
  },
});
