// The logic of a screen lives in a state class without markup; a component draws it.
import { createContext, useContext, useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import { ScreenRoute } from '@/controller/router/screen_route';
import { ChangeNotifier } from '@/utils/change_notifier';

/** `Input` is what the component hands on from whoever draws it: a record to edit, or a callback. */
export abstract class ScreenState<Input = void> extends ChangeNotifier {
  /** False once the screen has closed; late answers are then of no use. */
  mounted = false;
  private started = false;

  constructor(
    /** The opened screen this state belongs to, with its parameter. */
    readonly route: ScreenRoute,
    /** What the component was last drawn with. */
    public input: Input,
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

/** The state behind a component; `input` is there from the first field of the class on. */
export function useScreenState<S extends ScreenState<Input>, Input = void>(
  type: new (route: ScreenRoute, input: Input) => S,
  ...given: undefined extends Input ? [input?: Input] : [input: Input]
): S {
  const input = given[0] as Input;
  const route = useContext(RouteContext);
  const held = useRef<S>(null);
  // Made anew when the class was replaced by an edit.
  if (held.current?.constructor !== type) held.current = new type(route, input);
  const state = held.current as S;
  state.input = input;
  useNotifier(state);
  useLayoutEffect(() => state.attach(), [state]);
  return state;
}
