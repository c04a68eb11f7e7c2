// The insurer's offices in 江苏, most of them around 泽安县, the made-up county of the sample data.
import type { Endpoints } from './endpoint';

/**
 * From institution code to name. The pairs of digits stand for province, city, county and station,
 * so that a code tells the office above.
 */
export const offices: Record<string, string> = {
  '32000000': '青岚财险江苏分公司',
  '32030000': '青岚财险徐州中心支公司',
  '32032200': '青岚财险沛县支公司',
  '32038200': '青岚财险邳州支公司',
  '32080000': '青岚财险淮安中心支公司',
  '32080300': '青岚财险淮安区支公司',
  '32080400': '青岚财险淮阴支公司',
  '32082600': '青岚财险涟水支公司',
  '32083000': '青岚财险盱眙支公司',
  '32083200': '青岚财险泽安支公司',
  '32083201': '青岚财险泽安支公司泽城街道服务站',
  '32083202': '青岚财险泽安支公司柳湾镇服务站',
  '32083203': '青岚财险泽安支公司稻香镇服务站',
  '32083204': '青岚财险泽安支公司清荷镇服务站',
  '32083205': '青岚财险泽安支公司石渡镇服务站',
  '32090000': '青岚财险盐城中心支公司',
  '32092400': '青岚财险射阳支公司',
  '32098100': '青岚财险东台支公司',
};

/** The digits of an office's code that the offices below it share. */
export const branchOf = (comCode: string) => comCode.replace(/(00)+$/, '');

/** An office with everything below it. Those that sell insurance are of type 2. */
function treeOf(comCode: string, upperComCode = ''): object {
  const digits = branchOf(comCode);
  const below = Object.keys(offices).filter(
    (code) => code.startsWith(digits) && branchOf(code).length === digits.length + 2,
  );
  return {
    id: comCode,
    comCode,
    comName: offices[comCode],
    comLevel: digits.length / 2,
    comType: digits.length > 4 ? 2 : 1,
    subComType: 0,
    upperComCode,
    state: '1',
    agriculturalTeamTreeList: below.length ? below.map((code) => treeOf(code, comCode)) : undefined,
  };
}

export const officeEndpoints: Endpoints = {
  'GET /api/v1/insurance/public/companyall/agriculturalTree': ({ query: { comCode = '' } }) =>
    comCode in offices
      ? { code: '0000', message: '操作成功', data: treeOf(comCode) }
      : { code: '9999', message: '机构不存在' },
};
