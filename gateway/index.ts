// The sample gateway: answers like the insurer's, from made-up data that it keeps in memory.
import { areaEndpoints } from './areas';
import { captchaEndpoints } from './captcha';
import { configurationEndpoints, sampleConfiguration, sampleRegionLimit } from './configuration';
import { dictionaryEndpoints } from './dictionaries';
import { answer, type Endpoints } from './endpoint';
import { fileEndpoints, sampleFiles, samplePhotos } from './files';
import { gisEndpoints, sampleSignal } from './gis';
import { locationEndpoints } from './location';
import { menuEndpoints } from './menu';
import { newsEndpoints } from './news';
import { officeEndpoints } from './offices';
import { type OfflineProposal, offlineProposalEndpoints } from './offline_proposals';
import { passwordEndpoints } from './passwords';
import { premiumRuleEndpoints } from './premium_rules';
import { riskEndpoints } from './risks';
import { salesEndpoints } from './sales';
import { sampleTemporaryRecords, temporaryRecordEndpoints } from './temporary_records';
import { usageEndpoints } from './usage';
import { sampleUsers, userEndpoints } from './user';
import { webPages } from './web_pages';

const endpoints: Endpoints = {
  ...areaEndpoints,
  ...captchaEndpoints,
  ...configurationEndpoints,
  ...dictionaryEndpoints,
  ...fileEndpoints,
  ...gisEndpoints,
  ...locationEndpoints,
  ...menuEndpoints,
  ...newsEndpoints,
  ...offlineProposalEndpoints,
  ...officeEndpoints,
  ...passwordEndpoints,
  ...premiumRuleEndpoints,
  ...riskEndpoints,
  ...salesEndpoints,
  ...temporaryRecordEndpoints,
  ...usageEndpoints,
  ...userEndpoints,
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
  /** How well map packages arrive. */
  mapSignal: sampleSignal(),
  files: sampleFiles(),
  photos: samplePhotos(),
  /** By their reservation number. */
  temporaryRecords: sampleTemporaryRecords(),
  /** By the number that the gateway gave them. */
  offlineProposals: new Map<string, OfflineProposal>(),
  usageEvents: [] as Record<string, string | null>[],
});

export type State = ReturnType<typeof createState>;

/** A gateway of its own, with the sample data or the given state. */
export function createGateway(state = createState()): (request: Request) => Promise<Response> {
  return (request) => answer(endpoints, state, request);
}
