// Opens the map with the plots of a proposal or a claim.
import { CacheType } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { safeNum } from '@/utils/json_analytic';
import { NumUtil } from '@/utils/num_util';
import { Api } from '../api/api';
import { Config } from '../api/config';
import { sharedRequest } from '../common/shared_request';
import { TemporaryService } from './claimTasks/temporary_service';

type Text = string | null;

/** What the screens tell of a proposal or a claim; each leaves out what it doesn't know. */
interface MapSubject {
  /** A reservation or proposal; from the claim side, the policy. */
  proposalno: Text;
  /** "1" for a proposal, "2" for a claim. */
  type?: '1' | '2';
  /** The reported claim that plots are drawn for. */
  registno?: Text;
  /** "1" when the plots are only looked at. */
  readOnly?: '0' | '1';
  /** Whether the plots stay on the phone until their proposal is uploaded. */
  offline?: boolean;
  /** The applicant. */
  appliname?: Text;
  /** The names of the area and its city. */
  administrationname?: Text;
  city?: Text;
  /** What is insured. */
  classname?: Text;
  templatecode?: Text;
  riskname?: Text;
  riskCode?: Text;
  businesstype1name?: Text;
  subjectMatterLists?: Text;
  /** Whether plots must lie near the user at all. */
  checkUserAndBlockRegional?: boolean | null;
}

/** What the map gets to know when it opens. */
export interface MapParameters extends MapSubject {
  username: Text;
  usercode: Text;
  loginComCode: Text;
  /** The code of the area, as the core system has it. */
  adminstration: string;
  /** The gateway's base address. */
  url: string;
  token?: string;
  /** How far from the user a plot may lie, in metres; 0 for anywhere. */
  distance: string;
  /** Whether a plot farther away is refused, rather than asked about. */
  isStrongVerification: boolean;
}

interface MapCase extends MapSubject {
  /** The deepest area code that is known. */
  area: Text;
  /** The province whose rule counts for plots far from the user; that of the area unless given. */
  province?: Text;
}

/** Ends when the user has left the map. A second tap opens no second one. */
export function openMap(subject: MapCase): Promise<unknown> {
  return sharedRequest('/gis_webview/', async () =>
    RouterUtil.navigateWithMap('/gis_webview/', { ...(await parametersOf(subject)) }),
  );
}

async function parametersOf({ area, province, ...subject }: MapCase): Promise<MapParameters> {
  const code = area ?? '';
  const mode = subject.offline ? CacheType.offline : CacheType.online;
  const adminstration = (await TemporaryService.checkAdministrative(code, mode)) ?? code;
  const user = await AuthService.getUserInfo();
  const { username, usercode, loginComCode, checkUserAndBlockRegional } = user;
  const strictProvinces = Config.getConfig('forceCheckFlag').split(',').filter(Boolean);
  return {
    username,
    usercode,
    loginComCode,
    adminstration,
    url: Api.TEST_OPEN_URL,
    token: subject.offline ? undefined : await AuthService.getToken(),
    checkUserAndBlockRegional,
    distance: NumUtil.decimalText(safeNum(Config.getConfig('limitLenth')) * 1000),
    isStrongVerification: strictProvinces.includes((province ?? adminstration).slice(0, 2)),
    ...subject,
  };
}
