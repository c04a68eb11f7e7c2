// Who is signed in on this device: the gateway's token, the user's record and the consent.

import { UserInfo } from '@/model/user/user_info';
import { assign } from '@/utils/assign';
import { setBuglyWithUserToken } from '@/utils/handle_exception';
import { LogUtil } from '@/utils/log_util';
import { CacheManager, cacheBox, dataBox, imageBox, userBox } from '../cache/cache_manager';
import { LocalStorage } from '../db/local_storage';
import { Subject } from '../event/subject';

const tokenKey = 'TOKEN';
const policyKey = 'POLICYFLAG';

/** The token of a sign-in that is still under way; nothing of it outlives the page. */
let passingToken = '';

/** Ends with the user's session. */
let session = new AbortController();

/** The boxes that belong to the signed-in user. */
const userBoxes = [userBox, imageBox, cacheBox, dataBox];

/** The last step on the user record; the next one waits for it, so that no change is lost. */
let lastStep: Promise<unknown> = Promise.resolve();

function inTurn<T>(step: () => Promise<T>): Promise<T> {
  const result = lastStep.then(step);
  lastStep = result.catch(() => {});
  return result;
}

type Identity = Pick<UserInfo, 'usercode'> & Partial<Pick<UserInfo, 'comCode'>>;

async function readUserInfo(): Promise<UserInfo> {
  // Nobody is signed in without a token; the database needn't be opened to know that.
  if ((await AuthService.getToken()) === '') return UserInfo.signedOut();
  try {
    const stored = await LocalStorage.get();
    const user = UserInfo.fromJson(JSON.parse(stored ?? '{}'));
    return user.usercode === null ? UserInfo.signedOut() : user;
  } catch {
    // The error's text may quote the record.
    LogUtil.get().warning('The stored user record cannot be read');
    return UserInfo.signedOut();
  }
}

const writeUserInfo = (user: UserInfo) => LocalStorage.replace(JSON.stringify(user));

export class AuthService {
  /** Tells that the user has signed out. */
  static readonly signedOut = new Subject<void>();

  /**
   * Aborted when the present user signs out. What takes many requests asks it before each of them: the
   * next user's token isn't for what this one has started.
   */
  static get session(): AbortSignal {
    return session.signal;
  }

  static async getToken(): Promise<string> {
    return passingToken || CacheManager.open().get(tokenKey, '');
  }

  /** Lets the further requests of a sign-in carry its token, which `setToken` stores at the end. */
  static passToken(token: string | null): void {
    passingToken = token ?? '';
  }

  static async setToken(token: string | null): Promise<void> {
    passingToken = '';
    setBuglyWithUserToken(token ?? '');
    await (token
      ? CacheManager.open().save(tokenKey, token)
      : CacheManager.open().delete(tokenKey));
  }

  /** The signed-in user; the signed-out record when there is none. */
  static getUserInfo(): Promise<UserInfo> {
    return inTurn(readUserInfo);
  }

  /** Replaces the whole record, as a sign-in does. */
  static saveUserInfo(user: UserInfo): Promise<void> {
    return inTurn(() => writeUserInfo(user));
  }

  /**
   * Changes single fields of the stored record, and tells whether it did: a change that comes too
   * late, when another user or another institution than `expected` stands there, is dropped.
   */
  static updateUserInfo(expected: Identity, change: Partial<UserInfo>): Promise<boolean> {
    return inTurn(async () => {
      const stored = await readUserInfo();
      const { usercode, comCode = stored.comCode } = expected;
      if (stored.usercode !== usercode || stored.comCode !== comCode) return false;
      await writeUserInfo(assign(stored, change));
      return true;
    });
  }

  /** Signs out. The consent, the offline data and what was collected offline stay. */
  static async loginOut(): Promise<void> {
    session.abort();
    session = new AbortController();
    AuthService.signedOut.add();
    await Promise.all([
      AuthService.setToken(null),
      AuthService.saveUserInfo(UserInfo.signedOut()),
      ...userBoxes.map((box) => CacheManager.open().clear(box)),
    ]);
  }

  static getPolicyFlag(): Promise<string> {
    return CacheManager.openPolicy().get(policyKey, '');
  }

  /** Stores the consent to the privacy terms; an empty text withdraws it. */
  static async setPolicyFlag(flag = '1'): Promise<void> {
    const box = CacheManager.openPolicy();
    await (flag ? box.save(policyKey, flag) : box.delete(policyKey));
  }
}
