// Who sells the insurance: agents with their agreements, and the insurer's own salesmen.
import { type Endpoints, refuse } from './endpoint';
import { offices } from './offices';

/** By business nature; those who sell directly need no agent. */
const agents: Record<string, Record<string, string>> = {
  '1': { A320832001: '江苏禾兴保险代理有限公司', A320832002: '淮安众诚保险代理有限公司' },
  '2': { B320832001: '泽安县农业服务中心', B320832002: '泽安农村商业银行股份有限公司' },
  '3': { C320832001: '马国庆', C320832002: '曹玉梅' },
  '4': { D320800001: '江苏安泰保险经纪有限公司' },
};

/**
 * Today moved by whole years, which may be negative, as YYYY-MM-DD. A 29 February moved to a year
 * without one becomes 1 March.
 */
const day = (years: number) => {
  const date = new Date();
  date.setFullYear(date.getFullYear() + years);
  // The ISO text is in UTC, so around midnight it can differ from the local date.
  return date.toISOString().slice(0, 10);
};

/**
 * An agent type that is not listed gives an empty list, whereas an unknown agent code is refused.
 */
export const salesEndpoints: Endpoints = {
  'POST /api/v1/insurance-sales-query/insurance-sales/auth/prpdAgent/getAgentByComCodeAndAgentType':
    ({ body }) => ({
      data: Object.entries(agents[body.agentType] ?? {}).map(([code, name]) => ({ code, name })),
    }),

  'POST /api/v1/insurance-sales-query/insurance-sales/auth/agreement/query': ({
    query: { agentCode = '' },
  }) => {
    // A query without an agent code is refused here as well, because the default is a key of no
    // group.
    if (!Object.values(agents).some((group) => agentCode in group)) return refuse('代理人不存在');
    // Both agreements began a year ago; the first ends one year from now, the second in two.
    return [1, 2].map((number) => ({
      agentCode,
      agreementNo: `XY${agentCode}0${number}`,
      exhibitAgencyAgreementNo: `泽安农险代理〔${new Date().getFullYear()}〕${number}号`,
      comCode: '32083200',
      signDate: day(-1),
      startDate: day(-1),
      endDate: day(number),
      validStatus: '1',
    }));
  },

  'POST /api/v1/public-auth/public-base-account/auth/user/findPrpDUserByCondition': ({
    body: { comCode },
    state,
  }) => ({
    data: [...state.users.values()]
      .filter(
        ({ institutions, isAssistant }) =>
          !isAssistant && institutions.some((institution) => institution.comCode === comCode),
      )
      .map(({ userCode, userName }) => ({
        code: userCode,
        name: userName,
        comCode,
        comCName: offices[comCode],
      })),
  }),
};
