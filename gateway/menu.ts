// The menus of the insurer's systems, and what a user sees of them at an institution.
import type { Endpoints } from './endpoint';
import { offices } from './offices';

/**
 * `children` tells the two kinds apart: a node that has it is a group, a node without it is an
 * entry that can be granted.
 */
interface Menu {
  id: string;
  name: string;
  children?: Menu[];
}

/** By system code. */
const menus: Record<string, Menu[]> = {
  'management-web': [
    {
      id: 'management-web01',
      name: '业务处理',
      children: [
        { id: 'management-web02', name: '承保管理' },
        { id: 'management-web07', name: '核保管理' },
        { id: 'management-web20', name: '理赔管理' },
        { id: 'management-web21', name: '赔案查询' },
        { id: 'management-web37', name: '标的查验' },
        { id: 'management-web38', name: '自缴费管理' },
      ],
    },
    {
      id: 'management-web24',
      name: '统计分析',
      children: [{ id: 'management-web25', name: '经营概况' }],
    },
  ],
  'proposal-web': [
    {
      id: 'proposal-web01',
      name: '投保管理',
      children: [
        { id: 'proposal-web06', name: '投保单录入' },
        { id: 'proposal-web07', name: '投保单修改' },
        { id: 'proposal-web28', name: '投保单复制' },
      ],
    },
    {
      id: 'proposal-web02',
      name: '综合查询',
      children: [
        { id: 'proposal-web08', name: '保单查询' },
        { id: 'proposal-web29', name: '承保公示查询' },
      ],
    },
    {
      id: 'proposal-web35',
      name: '自缴单管理',
      children: [
        { id: 'proposal-web36', name: '自缴单查询' },
        { id: 'proposal-web37', name: '自缴单支付' },
      ],
    },
  ],
  'underwriting-web': [
    { id: 'underwriting-web01', name: '核保任务处理' },
    { id: 'underwriting-web05', name: '核保保单查询' },
  ],
  claimI: [
    {
      id: 'nxlp1',
      name: '农险理赔',
      children: [
        { id: 'nxlp4', name: '查勘' },
        { id: 'nxlp5', name: '立案' },
        { id: 'nxlp6', name: '理算' },
        { id: 'nxlp7', name: '核赔' },
        { id: 'nxlp8', name: '赔案查看' },
      ],
    },
  ],
};

/**
 * Goes down through the groups and keeps only the ids at the ends. 'proposal-web01' gives its
 * three children's ids but not its own.
 */
const entriesOf = (nodes: Menu[]): string[] =>
  nodes.flatMap(({ id, children }) => (children ? entriesOf(children) : id));

/** The ids of all menu entries; what only groups entries is no right of its own. */
export const everyRight = Object.values(menus).flatMap(entriesOf);

/** The granted entries of a system's menu, within their groups. */
function granted(systemCode: string, rights: Set<string>): object[] {
  const level = (nodes: Menu[], upperMenuId: string, menuLevel: number): object[] =>
    nodes.flatMap(({ id, name, children }, index) => {
      // The children are worked out before their group, because whether the group appears depends
      // on what is left of them. For an entry this stays undefined.
      const below = children && level(children, id, menuLevel + 1);
      // A group stays if anything below it does, and its own id is never looked up in the rights.
      // An entry needs its id among them. The empty list makes flatMap drop the node.
      if (below ? below.length === 0 : !rights.has(id)) return [];
      // `displayno` is the place in the full menu, not among the granted nodes: if only
      // 'proposal-web07' is granted, it keeps number 2, at level 2 below 'proposal-web01'.
      return {
        displayno: String(index + 1),
        image: '',
        menuCName: name,
        menuId: id,
        menuLevel,
        systemCode,
        upperMenuId,
        url: '',
        children: below,
      };
    });
  // An unknown system code gives an empty menu. The top level has no upper menu and counts as
  // level 1.
  return level(menus[systemCode] ?? [], '', 1);
}

/**
 * Rights belong to a user at one institution, so the same user may see different menus at each.
 * The first endpoint lists the institutions where at least one entry of the system is granted, the
 * second gives the menu at one of them.
 */
export const menuEndpoints: Endpoints = {
  'POST /temp/api/v1/insurance/agriculture/getComGradesList': ({ body, user }) => ({
    data: user.institutions
      .filter(({ rights }) => granted(body.systemCode, rights).length > 0)
      .map(({ comCode }) => ({
        comCode,
        comName: offices[comCode],
        rtnCode: '0000',
        rtnMsg: '',
        userCode: user.userCode,
      })),
  }),

  'POST /temp/api/v1/insurance/public/authority/findLoginComGradesUtiMenu': ({ body, user }) => {
    const institution = user.institutions.find(({ comCode }) => comCode === body.comCode);
    // An institution that isn't among the user's own gives an empty menu, not a refusal.
    return { data: institution ? granted(body.systemCode, institution.rights) : [] };
  },
};
