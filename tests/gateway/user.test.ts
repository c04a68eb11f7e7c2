import { beforeEach, expect, test } from 'vitest';
import { createGateway, createState } from '../../gateway';

const staffLogin = '/temp/api/v1/insurance/public/commonLogin';
const assistantLogin = '/api/v1/open/open-tenant-center/peasant/CoInsuranceOfficer/login';
const signedInUser = '/api/v1/public-auth/public-base-account/auth/user/findPrpdUserByToken';
const grants = '/temp/api/v1/insurance/agriculture/getComGradesList';
const menuTree = '/temp/api/v1/insurance/public/authority/findLoginComGradesUtiMenu';

let state: ReturnType<typeof createState>;
let send: (path: string, body?: string, token?: string) => Promise<Response>;

beforeEach(() => {
  state = createState();
  const gateway = createGateway(state);
  send = (path, body, token = '') =>
    gateway(
      new Request(`https://gateway.test${path}`, {
        method: 'POST',
        headers: { Authorization: token },
        body,
      }),
    );
});

const post = async (path: string, body: object = {}, token = '') =>
  (await send(path, JSON.stringify(body), token)).json();

const signIn = (account: string, password = 'Hesui@2026') =>
  post(staffLogin, { account, password, systemCode: 'agricultureApp' });

/** The ids of a menu tree, groups included. */
const idsOf = (nodes: { menuId: string; children?: [] }[]): string[] =>
  nodes.flatMap(({ menuId, children = [] }) => [menuId, ...idsOf(children)]);

test('staff sign in, and see their institutions and menus', async () => {
  const { token } = await signIn('lihua');
  const user = await post(signedInUser, {}, token);
  expect(user).toMatchObject({ rtnCode: '0000', userCode: 'lihua', comCode: '32083200' });
  expect(JSON.stringify(user)).not.toContain('Hesui@2026');

  const institutions = async (systemCode: string) =>
    (await post(grants, { systemCode, userCode: 'lihua' }, token)).data.map(
      ({ comCode }: { comCode: string }) => comCode,
    );
  expect(await institutions('proposal-web')).toEqual(['32083200', '32080000', '32083203']);
  expect(await institutions('claimI')).toEqual(['32083200', '32080000']);

  const menu = async (comCode: string) =>
    idsOf((await post(menuTree, { comCode, queryType: '1', systemCode: 'claimI' }, token)).data);
  expect(await menu('32083200')).toEqual(['nxlp1', 'nxlp4', 'nxlp5', 'nxlp6', 'nxlp7', 'nxlp8']);
  expect(await menu('32083203')).toEqual([]);
  expect(await menu('11000000')).toEqual([]);

  state.users.get('lihua')!.institutions[0]!.rights.delete('nxlp5');
  expect(await menu('32083200')).not.toContain('nxlp5');
});

test('assistants sign in at their own address and bring their roles', async () => {
  const assistant = { accCode: 'N3208002', password: 'Hesui@2026' };
  expect(await post(assistantLogin, assistant)).toMatchObject({
    rtnCode: '0000',
    userName: '赵德福',
    menuList: [{ code: 'OVK.REGIST', title: '报案查勘' }],
  });
  expect(await signIn('N3208002')).not.toHaveProperty('token');
});

test.each([
  ['lihua', 'hesui@2026', '9999'],
  ['nobody', '', '9999'],
  ['chenjie', 'wrong', '9999'],
  ['chenjie', 'Hesui@2026', '9846'],
])(
  '%s with the password "%s" is answered with %s and gets no token',
  async (account, password, rtnCode) => {
    const reply = await signIn(account, password);
    expect(reply).toEqual({ rtnCode, rtnMsg: expect.stringMatching(/./) });
    expect(state.tokens.size).toBe(0);
  },
);

test('only a known token opens what needs a sign-in, in every environment', async () => {
  const { token } = await signIn('zhouping');
  const status = async (path: string, body: string, token?: string) =>
    (await send(path, body, token)).status;
  expect(await status(`/uat${signedInUser}`, '', token)).toBe(200);
  expect(await status(`/test${signedInUser}`, '', token)).toBe(200);
  expect(await status(signedInUser, '')).toBe(401);
  expect(await status(signedInUser, '', 'made-up')).toBe(401);
  expect(await status('/api/v1/unknown', '{}', token)).toBe(404);
  expect(await status(staffLogin, '{"account":')).toBe(400);
  state.tokens.delete(token);
  expect(await status(signedInUser, '', token)).toBe(401);
});
