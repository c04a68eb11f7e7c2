// The logic of a screen lives in a state class without markup; a component draws it.
import { createContext, useContext, useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import { ScreenRoute } from '@/controller/router/screen_route';
import { ChangeNotifier } from '@/utils/change_notifier';

/** `Props` is what the component hands on from whoever draws it: a record to edit, or a callback. */
export abstract class ScreenState<Props = void> extends ChangeNotifier {
  /** False once the screen has closed; late answers are then of no use. */
  mounted = false;
  private started = false;

  constructor(
    /** The opened screen this state belongs to, with its parameter. */
    readonly route: ScreenRoute,
    /** What the component was last drawn with. */
    public props: Props,
  ) {
    super();
  }

  /** Runs once, when the screen opens. */
  initState(): void {}

  /** Runs once, when the screen has closed. */
  dispose(): void {}

  /** Draws the screen again after a change. */
  setState(): void {
    this.notifyListeners();
  }

  attach(): () => void {
    this.mounted = true;
    if (!this.started) {
      this.started = true;
      this.initState();
    }
    return () => {
      this.mounted = false;
      // In development a component is taken down and put back at once.
      queueMicrotask(() => {
        if (!this.mounted) this.dispose();
      });
    };
  }
}

/** The opened screen around a component. */
export const RouteContext = createContext(new ScreenRoute('', () => null));

/** Draws the component again whenever `notifier` changes. */
export function useNotifier<T extends ChangeNotifier>(notifier: T): T {
  useSyncExternalStore(notifier.addListener, () => notifier.changes);
  return notifier;
}

/** The state behind a component; its `props` are there from the first field of the class on. */
export function useScreenState<S extends ScreenState<Props>, Props = void>(
  type: new (route: ScreenRoute, props: Props) => S,
  ...given: undefined extends Props ? [props?: Props] : [props: Props]
): S {
  const props = given[0] as Props;
  const route = useContext(RouteContext);
  const held = useRef<S>(null);
  // Made anew when the class was replaced by an edit.
  if (held.current?.constructor !== type) held.current = new type(route, props);
  const state = held.current as S;
  state.props = props;
  useNotifier(state);
  useLayoutEffect(() => state.attach(), [state]);
  return state;
}
