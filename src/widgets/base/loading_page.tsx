// One overlay for all requests under way; only their counter takes it away.
import { useLayoutEffect } from 'react';
import { eventBus, LoadingEvent } from '@/controller/event/event_declaration';
import { isLoading, resetLoading } from '@/controller/event/loading_event';
import { interceptBack } from '@/platform/back_button';
import { useNotifier } from '@/provider/screen_state';
import { ChangeNotifier } from '@/utils/change_notifier';
import css from './loading_page.module.css';

class Loading extends ChangeNotifier {
  private releaseBack?: () => void;

  get isShown() {
    return this.releaseBack !== undefined;
  }

  /** Follows the counter. */
  readonly update = () => {
    if (isLoading() === this.isShown) return;
    if (this.releaseBack) {
      this.releaseBack();
      this.releaseBack = undefined;
    } else {
      // A request that runs can't be left by the back button.
      this.releaseBack = interceptBack(() => {});
    }
    this.notifyListeners();
  };
}

const loading = new Loading();

/** Lets the overlay follow the current event bus, until the returned function is called. */
export function initLoadingDialog(): () => void {
  // Requests that started before this bus count too.
  loading.update();
  return eventBus.on(LoadingEvent, ({ show }) => {
    loading.update();
    if (!show && !isLoading()) resetLoading();
  });
}

/**
 * Leaves out what is pressed from now on, in dialogs too. A button stays active for a moment after a
 * tap, so that the overlay alone would let a quick second one through.
 */
function coverButtons(): () => void {
  const listeners = new AbortController();
  const options = { capture: true, signal: listeners.signal };
  let isLate = false;
  const press = () => {
    isLate = true;
  };
  addEventListener('pointerdown', press, options);
  addEventListener(
    'click',
    (event) => {
      if (!isLate) return;
      event.stopPropagation();
      event.preventDefault();
    },
    options,
  );
  return () => listeners.abort();
}

export function LoadingDialog() {
  const { isShown } = useNotifier(loading);
  useLayoutEffect(() => (isShown ? coverButtons() : undefined), [isShown]);
  return (
    isShown && (
      <div className={css.barrier} role="status" aria-label="加载中">
        <img src="/images/common/WYX-loading.svg" alt="" width="125" height="138" />
      </div>
    )
  );
}
