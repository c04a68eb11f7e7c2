// The sample gateway: answers like the insurer's, from made-up data that it keeps in memory.
import { adjustmentEndpoints } from './adjustment';
import { areaEndpoints } from './areas';
import { captchaEndpoints } from './captcha';
import { causeEndpoints } from './causes';
import { checkingEndpoints } from './checking';
import { checkingFactEndpoints } from './checking_facts';
import { inquiryEndpoints } from './claim_inquiry';
import { claimQueryEndpoints } from './claim_queries';
import { configurationEndpoints } from './configuration';
import { customerMasterEndpoints } from './customer_master';
import { dictionaryEndpoints } from './dictionaries';
import { answer, type Endpoints } from './endpoint';
import { farmerEndpoints } from './farmers';
import { fileEndpoints } from './files';
import { gisEndpoints } from './gis';
import { householdInspectionEndpoints } from './household_inspections';
import { inspectionEndpoints } from './inspection';
import { locationEndpoints } from './location';
import { menuEndpoints } from './menu';
import { newsEndpoints } from './news';
import { officeEndpoints } from './offices';
import { offlineProposalEndpoints } from './offline_proposals';
import { passwordEndpoints } from './passwords';
import { photoEndpoints } from './photos';
import { plotEndpoints } from './plots';
import { policyEndpoints } from './policies';
import { premiumOrderEndpoints } from './premium_orders';
import { premiumRuleEndpoints } from './premium_rules';
import { proposalEndpoints } from './proposal_endpoints';
import { publicityEndpoints } from './publicity';
import { quickClaimEndpoints } from './quick_claims';
import { registrationEndpoints } from './registration';
import { riskEndpoints } from './risks';
import { salesEndpoints } from './sales';
import { createState, type State } from './state';
import { surveyEndpoints } from './survey';
import { temporaryRecordEndpoints } from './temporary_records';
import { underwritingEndpoints } from './underwriting';
import { usageEndpoints } from './usage';
import { userEndpoints } from './user';
import { verificationEndpoints } from './verification';
import { webPages } from './web_pages';

/**
 * One table from "METHOD path" to handler, built once when the module loads and shared by all
 * gateways. The handlers shown here get the state as an argument, which is what lets gateways with
 * different data use the same table. A new group of endpoints is reachable only once it is spread
 * in here. If two groups have the same key, the later one replaces the earlier without any error,
 * so the order matters as soon as keys overlap.
 */
const endpoints: Endpoints = {
  ...adjustmentEndpoints,
  ...areaEndpoints,
  ...captchaEndpoints,
  ...causeEndpoints,
  ...checkingFactEndpoints,
  ...checkingEndpoints,
  ...claimQueryEndpoints,
  ...configurationEndpoints,
  ...customerMasterEndpoints,
  ...dictionaryEndpoints,
  ...farmerEndpoints,
  ...fileEndpoints,
  ...gisEndpoints,
  ...inquiryEndpoints,
  ...inspectionEndpoints,
  ...householdInspectionEndpoints,
  ...locationEndpoints,
  ...menuEndpoints,
  ...newsEndpoints,
  ...offlineProposalEndpoints,
  ...officeEndpoints,
  ...passwordEndpoints,
  ...photoEndpoints,
  ...plotEndpoints,
  ...policyEndpoints,
  ...premiumOrderEndpoints,
  ...proposalEndpoints,
  ...premiumRuleEndpoints,
  ...publicityEndpoints,
  ...quickClaimEndpoints,
  ...registrationEndpoints,
  ...riskEndpoints,
  ...salesEndpoints,
  ...surveyEndpoints,
  ...temporaryRecordEndpoints,
  ...underwritingEndpoints,
  ...usageEndpoints,
  ...userEndpoints,
  ...verificationEndpoints,
  ...webPages,
};

/**
 * Passed on so that a caller can build a state, change it and keep hold of it while the gateway
 * runs. Putting a number into `mapSignal.breaksOffAfter`, for instance, makes the next map
 * download that starts break off after that many bytes.
 */
export { createState, type State };

/** A gateway of its own, with the sample data or the given state. */
export function createGateway(state = createState()): (request: Request) => Promise<Response> {
  // The returned function holds on to one state, so what a request stores is there for the next:
  // an uploaded file can be viewed under the id from the reply. The default state is created anew
  // at each call of createGateway, so two gateways made without an argument share nothing in it,
  // while two that are given the same state see each other's changes.
  return (request) => answer(endpoints, state, request);
}
