import type { SampleGateway } from '../../../support/gateway';
import { tryCorrections } from '../../../support/random_officer';
import { AdjustmentInHand } from './officer/adjustment_in_hand';
import { QuickClaimInHand } from './officer/quick_claim_in_hand';

const work = (Claim: typeof AdjustmentInHand | typeof QuickClaimInHand, registno: string) => ({
  seeds: 3,
  length: 20,
  newOfficer: (gateway: SampleGateway) => new Claim(registno, gateway),
});

tryCorrections({
  'a new quick claim': work(QuickClaimInHand, '43208312026000005'),
  'a returned quick claim': work(QuickClaimInHand, '43208312026000004'),
  'a new adjustment': work(AdjustmentInHand, '43208322026000014'),
  'an adjustment under way': work(AdjustmentInHand, '43208322026000011'),
  'a returned adjustment': work(AdjustmentInHand, '43208322026000010'),
});
