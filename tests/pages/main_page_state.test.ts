import { expect, test, vi } from 'vitest';
import { eventBus, UserInfoChangeEvent } from '@/controller/event/event_declaration';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { deviceText, MainPageState, tabs } from '@/pages/main_page/main_page_state';
import { issueToken } from '../../gateway/user';
import { useSampleGateway } from '../support/gateway';
import { newRoute } from '../support/screens';

async function openMainPage(user: Partial<UserInfo>) {
  await AuthService.saveUserInfo(Object.assign(UserInfo.signedOut(), user));
  const state = new MainPageState(newRoute());
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const close = state.attach();
  vi.advanceTimersByTime(5000);
  vi.useRealTimers();
  return close;
}

test('five seconds after the start the insurer learns which kind of user is at work', async () => {
  const { state } = useSampleGateway();
  await AuthService.setToken(issueToken(state, 'N3208001'));
  const close = await openMainPage({ usercode: 'N3208001', username: '张桂兰', isAgent: true });
  await vi.waitFor(() => expect(state.usageEvents).toHaveLength(1));
  expect(state.usageEvents[0]).toMatchObject({
    relationPointId: '3',
    burialPointFieldV1: '禾穗通',
    burialPointFieldV3: '15',
    burialPointFieldV4: '协保员',
    burialPointFieldV5: 'N3208001',
    burialPointFieldV7: expect.stringContaining('-Android'),
  });

  // Another screen changed the record; one that belongs to somebody else is left alone.
  const user = Object.assign(await AuthService.getUserInfo(), { comCode: '32083203' });
  eventBus.fire(new UserInfoChangeEvent(user));
  eventBus.fire(new UserInfoChangeEvent(Object.assign(UserInfo.signedOut(), { usercode: 'x' })));
  await vi.waitFor(async () => expect(await AuthService.getUserInfo()).toEqual(user));
  close();
});

test('the tab that was tapped last is shown, however long the page of another one takes', async () => {
  const state = new MainPageState(newRoute());
  const [home, workbench] = tabs;
  await Promise.all([state.ontap(workbench), state.ontap(home)]);
  expect(state.tab).toBe(home);
  await state.ontap(workbench);
  expect(state.tab).toBe(workbench);
});

test('a phone is named once', () => {
  const release = '14';
  expect(deviceText({ brand: 'HONOR', name: 'HONOR X50', release })).toBe('HONOR X50-Android14');
  expect(deviceText({ brand: 'HONOR', name: 'X50', release })).toBe('HONOR X50-Android14');
  expect(deviceText({ brand: '', name: 'X50', release })).toBe('X50-Android14');
});
