// What the sample gateway remembers.
import { sampleConfiguration, sampleRegionLimit } from './configuration';
import { sampleFarmers } from './farmers';
import { sampleFiles } from './files';
import { sampleSignal } from './gis';
import type { OfflineProposal } from './offline_proposals';
import { samplePhotos } from './photos';
import { samplePlots } from './plots';
import { sampleSwitches } from './premium_rules';
import type { Fields } from './proposals';
import { samplePublicities } from './publicity';
import { sampleClaims } from './sample_claims';
import { sampleProposals } from './sample_proposals';
import { sampleTemporaryRecords } from './temporary_records';
import { sampleUsers } from './user';
import { sampleVerifications } from './verification';
import type { Complaint } from './web_pages';

/** What a gateway remembers. A test may read and change anything in it, at any time. */
export const createState = () => ({
  configuration: sampleConfiguration(),
  regionLimit: sampleRegionLimit(),
  switches: sampleSwitches(),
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
  /** The number of the proposal that each text message to a policyholder was about. */
  textMessages: [] as string[],
  publicities: samplePublicities(),
  /** The serial number of the publicity that was started last. */
  lastPublicity: 17,
  usageEvents: [] as Record<string, string | null>[],
});

export type State = ReturnType<typeof createState>;
