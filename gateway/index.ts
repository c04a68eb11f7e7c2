// The sample gateway: answers like the insurer's, from made-up data that it keeps in memory.
import { adjustmentEndpoints } from './adjustment';
import { areaEndpoints } from './areas';
import { captchaEndpoints } from './captcha';
import { causeEndpoints } from './causes';
import { checkingEndpoints } from './checking';
import { checkingFactEndpoints } from './checking_facts';
import { claimQueryEndpoints } from './claim_queries';
import { configurationEndpoints, sampleConfiguration, sampleRegionLimit } from './configuration';
import { customerMasterEndpoints } from './customer_master';
import { dictionaryEndpoints } from './dictionaries';
import { answer, type Endpoints } from './endpoint';
import { farmerEndpoints, sampleFarmers } from './farmers';
import { fileEndpoints, sampleFiles, samplePhotos } from './files';
import { gisEndpoints, sampleSignal } from './gis';
import { householdInspectionEndpoints } from './household_inspections';
import { inquiryEndpoints } from './inquiry';
import { inspectionEndpoints } from './inspection';
import { locationEndpoints } from './location';
import { menuEndpoints } from './menu';
import { newsEndpoints } from './news';
import { officeEndpoints } from './offices';
import { type OfflineProposal, offlineProposalEndpoints } from './offline_proposals';
import { passwordEndpoints } from './passwords';
import { plotEndpoints, samplePlots } from './plots';
import { policyEndpoints } from './policies';
import { premiumOrderEndpoints } from './premium_orders';
import { premiumRuleEndpoints } from './premium_rules';
import { proposalEndpoints } from './proposal_endpoints';
import type { Fields } from './proposals';
import { publicityEndpoints, samplePublicities } from './publicity';
import { quickClaimEndpoints } from './quick_claims';
import { registrationEndpoints } from './registration';
import { riskEndpoints } from './risks';
import { salesEndpoints } from './sales';
import { sampleClaims } from './sample_claims';
import { sampleProposals } from './sample_proposals';
import { surveyEndpoints } from './survey';
import { sampleTemporaryRecords, temporaryRecordEndpoints } from './temporary_records';
import { underwritingEndpoints } from './underwriting';
import { usageEndpoints } from './usage';
import { sampleUsers, userEndpoints } from './user';
import { sampleVerifications, verificationEndpoints } from './verification';
import { type Complaint, webPages } from './web_pages';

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

/** What a gateway remembers. A test may read and change anything in it, at any time. */
export const createState = () => ({
  configuration: sampleConfiguration(),
  regionLimit: sampleRegionLimit(),
  users: sampleUsers(),
  /** The user code behind each token handed out; a token that is removed has expired. */
  tokens: new Map<string, string>(),
  /** The code that each captcha picture shows. */
  captchas: new Map<string, string>(),
  /** The phone that each text message with a code went to. */
  smsCodes: new Map<string, string>(),
  /** What the customer master and the application encrypt with. */
  aesKey: '',
  farmers: sampleFarmers(),
  /** How well map packages arrive. */
  mapSignal: sampleSignal(),
  files: sampleFiles(),
  photos: samplePhotos(),
  /** By their code. */
  plots: samplePlots(),
  /** By their reservation number. */
  temporaryRecords: sampleTemporaryRecords(),
  /** By the number that the gateway gave them. */
  offlineProposals: new Map<string, OfflineProposal>(),
  complaints: [] as Complaint[],
  proposals: sampleProposals(),
  claims: sampleClaims(),
  /** The number of the last underwriting task. */
  lastTask: 100,
  /** The serial number of the proposal that was saved last. */
  lastProposal: 1000,
  /** The households of proposals that aren't saved yet, by the key that their save will name. */
  householdLists: new Map<string, Fields[]>(),
  verifications: sampleVerifications(),
  publicities: samplePublicities(),
  /** The serial number of the publicity that was started last. */
  lastPublicity: 17,
  usageEvents: [] as Record<string, string | null>[],
});

export type State = ReturnType<typeof createState>;

/** A gateway of its own, with the sample data or the given state. */
export function createGateway(state = createState()): (request: Request) => Promise<Response> {
  return (request) => answer(endpoints, state, request);
}
