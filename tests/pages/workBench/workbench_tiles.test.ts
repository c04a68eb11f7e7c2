import { expect, test } from 'vitest';
import { ConfigList } from '@/model/common/config_data';
import { UserInfo } from '@/model/user/user_info';
import { WorkbenchPageState } from '@/pages/workBench/workbench_page_state';
import { Config } from '@/services/api/config';
import { newRoute } from '../../support/screens';

/** The titles of a section's tiles; null when the section is hidden. */
function sections(menuIdList: string[]) {
  const state = new WorkbenchPageState(newRoute());
  state.user = Object.assign(UserInfo.signedOut(), { menuIdList });
  const titles = (tasks: { title: string }[]) => tasks.map(({ title }) => title);
  return [
    state.showsProposalTasks ? titles(state.proposalTasks) : null,
    state.showsClaimTasks ? titles(state.claimTasks) : null,
  ];
}

test.each([
  { rights: [], proposals: null, claims: null },
  { rights: ['proposal-web29'], proposals: null, claims: null },
  { rights: ['management-web02'], proposals: [], claims: null },
  { rights: ['OVK.REGIST'], proposals: [], claims: ['查勘'] },
  {
    rights: ['management-web02', 'proposal-web06', 'management-web20', 'nxlp4', 'nxlp8'],
    proposals: ['暂存单管理', '投保管理', '标的查验', '农户信息管理'],
    claims: ['查勘', '赔案查看', '小额快赔'],
  },
])('$rights: $proposals, $claims', ({ rights, proposals, claims }) => {
  expect(sections(rights)).toEqual([proposals, claims]);
});

test('the insurer can switch quick claims off', () => {
  const rights = ['management-web20', 'nxlp4'];
  Config.refresh([ConfigList.with({ configCode: 'QUICK_CLAIM_FLAG', configValue: '0' })]);
  expect(sections(rights)).toEqual([null, ['查勘']]);
});
