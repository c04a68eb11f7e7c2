import { findClaim } from '../../../../../gateway/claims';
import { FormOfficer } from '../../../../support/form_officer';
import type { SampleGateway } from '../../../../support/gateway';

/** An officer at a form of one claim of the sample gateway. */
export abstract class ClaimOfficer extends FormOfficer {
  constructor(
    protected readonly registno: string,
    gateway: SampleGateway,
  ) {
    super(gateway);
  }

  protected get claim() {
    return findClaim(this.gateway.state, this.registno)!;
  }
}
