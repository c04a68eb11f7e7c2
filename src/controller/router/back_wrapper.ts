// What a back press does to the screen on top.
import { endApplication } from '@/platform/application';
import { Alert } from '@/utils/alert';
import { navigator } from './navigator';

/** How long after the warning a second press leaves the application. */
const secondPressMs = 2000;

export const popOnBack = () => navigator.pop();

/** Closes the screen; on the last one it warns first and leaves the application at a second press. */
export function backWrapper(): () => void {
  let warnedAt = Number.NEGATIVE_INFINITY;
  return () => {
    const now = performance.now();
    if (now - warnedAt <= secondPressMs) endApplication();
    else if (navigator.canPop) navigator.pop();
    else {
      warnedAt = now;
      Alert('再按一次退出');
    }
  };
}
