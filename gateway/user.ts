// Signing in, and who is signed in.
import { type Endpoints, open, refuse } from './endpoint';
import { everyRight } from './menu';
import { offices } from './offices';
import type { State } from './state';

export interface User {
  userCode: string;
  userName: string;
  /** The name as it may not stand in the password. */
  pinyin: string;
  password: string;
  mobile: string;
  /** Where the user works, the home institution first, and the menu ids they hold there. */
  institutions: { comCode: string; rights: Set<string> }[];
  /** An assistant's rights are the codes of their roles. */
  isAssistant?: boolean;
  mustChangePassword?: boolean;
}

const at = (comCode: string, ...rights: string[]) => ({ comCode, rights: new Set(rights) });

export function sampleUsers(): Map<string, User> {
  const users: User[] = [
    {
      userCode: 'lihua',
      userName: '李华',
      pinyin: 'lihua',
      password: 'Hesui@2026',
      mobile: '13905170316',
      institutions: [
        at('32083200', ...everyRight),
        at('32080000', ...everyRight),
        at('32083203', 'management-web02', 'proposal-web06', 'proposal-web08', 'proposal-web29'),
      ],
    },
    {
      userCode: 'zhouping',
      userName: '周平',
      pinyin: 'zhouping',
      password: 'Hesui@2026',
      mobile: '13815402278',
      institutions: [at('32083200', 'management-web20', 'nxlp4')],
    },
    {
      userCode: 'wangfang',
      userName: '王芳',
      pinyin: 'wangfang',
      password: 'hesui2026',
      mobile: '15996187045',
      institutions: [at('32083200', ...everyRight)],
    },
    {
      userCode: 'chenjie',
      userName: '陈杰',
      pinyin: 'chenjie',
      password: 'Hesui@2026',
      mobile: '18352309164',
      institutions: [at('32083200', ...everyRight)],
      mustChangePassword: true,
    },
    {
      userCode: 'N3208001',
      userName: '张桂兰',
      pinyin: 'zhangguilan',
      password: 'Hesui@2026',
      mobile: '13770425531',
      institutions: [at('32083200', 'OVK.TEMPORARILYSTORE', 'OVK.RISKVALIDATION', 'OVK.REGIST')],
      isAssistant: true,
    },
    {
      userCode: 'N3208002',
      userName: '赵德福',
      pinyin: 'zhaodefu',
      password: 'Hesui@2026',
      mobile: '15261750892',
      institutions: [at('32083200', 'OVK.REGIST')],
      isAssistant: true,
    },
    {
      userCode: 'N3208003',
      userName: '孙秀英',
      pinyin: 'sunxiuying',
      password: 'Hesui@2026',
      mobile: '13912783046',
      institutions: [at('32083200', 'OVK.REGIST')],
      isAssistant: true,
      mustChangePassword: true,
    },
  ];
  return new Map(users.map((user) => [user.userCode, user]));
}

const roleTitles: Record<string, string> = {
  'OVK.TEMPORARILYSTORE': '暂存单录入',
  'OVK.RISKVALIDATION': '标的查验',
  'OVK.REGIST': '报案查勘',
};

/** Signs the user in without a password and gives the token. */
export function issueToken(state: State, userCode: string): string {
  const token = crypto.randomUUID();
  state.tokens.set(token, userCode);
  return token;
}

/** What the page may know of a user. */
function profile({ userCode, userName, mobile, institutions }: User) {
  const comCode = institutions[0]?.comCode ?? '';
  const comName = offices[comCode] ?? '';
  return { userCode, userName, mobile, comCode, comName, makeCom: comCode, makeComName: comName };
}

function signIn(state: State, account: string, password: string, isAssistant: boolean) {
  const user = state.users.get(account);
  if (!user || user.password !== password || !!user.isAssistant !== isAssistant) {
    return refuse('账号或密码错误，请重新输入');
  }
  if (user.mustChangePassword) return refuse('首次登录，请先修改初始密码', '9846');
  return {
    ...profile(user),
    token: issueToken(state, account),
    menuList: isAssistant ? rolesOf(user) : undefined,
    rtnMsg: '登录成功',
  };
}

const rolesOf = (user: User) =>
  [...user.institutions[0]!.rights].map((code, index) => ({
    code,
    id: String(index + 1),
    parentId: '0',
    level: '1',
    url: '',
    title: roleTitles[code] ?? code,
  }));

export const userEndpoints: Endpoints = {
  'POST /temp/api/v1/insurance/public/commonLogin': open(({ body, state }) =>
    signIn(state, body.account, body.password, false),
  ),

  'POST /api/v1/open/open-tenant-center/peasant/CoInsuranceOfficer/login': open(({ body, state }) =>
    signIn(state, body.accCode, body.password, true),
  ),

  'POST /api/v1/public-auth/public-base-account/auth/user/findPrpdUserByToken': ({ user }) =>
    profile(user),
};
