// A page's code that once failed to load stays missing: the browser asks for it again only after a
// new start.
import { Alert } from '@/utils/alert';
import { showCommonDialog } from '@/widgets/base/dialogs/common_dialog';

let isAsking = false;

async function onMissingCode(): Promise<void> {
  if (!navigator.onLine) return Alert('网络错误，请稍候再试(ERROR)');
  if (isAsking) return;
  isAsking = true;
  await showCommonDialog(
    '页面未能加载，重新打开禾穗通后才能使用。未保存的内容将会丢失，现在重新打开吗？',
    () => location.reload(),
  );
  isAsking = false;
}

/** Offers a new start whenever code could not be loaded. */
export function watchForMissingCode(): void {
  addEventListener('vite:preloadError', onMissingCode);
}
