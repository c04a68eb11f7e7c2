import type { SampleGateway } from '../../../support/gateway';
import { tryCorrections } from '../../../support/random_officer';
import { AdjustmentOfficer } from './officer/adjustment_officer';
import { QuickClaimOfficer } from './officer/quick_claim_officer';

const work = (Claim: typeof AdjustmentOfficer | typeof QuickClaimOfficer, registno: string) => ({
  seeds: 3,
  length: 20,
  newOfficer: (gateway: SampleGateway) => new Claim(registno, gateway),
});

tryCorrections({
  'a new quick claim': work(QuickClaimOfficer, '43208312026000005'),
  'a returned quick claim': work(QuickClaimOfficer, '43208312026000004'),
  'a new adjustment': work(AdjustmentOfficer, '43208322026000014'),
  'an adjustment under way': work(AdjustmentOfficer, '43208322026000011'),
  'a returned adjustment': work(AdjustmentOfficer, '43208322026000010'),
});
