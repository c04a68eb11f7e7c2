// One opened screen on the navigation stack, with what was handed to it.
import type { ComponentType, ReactNode } from 'react';

/** A dialog, sheet or the like that lies over the screen it was opened on. */
export interface Overlay {
  readonly key: number;
  readonly content: ReactNode;
  readonly close: () => void;
  /** Closed already, and shown only until it has moved away. */
  leaving: boolean;
}

let lastKey = 0;
export const nextKey = () => ++lastKey;

export class ScreenRoute {
  readonly key = nextKey();
  /** The parameter of a text page, still percent-escaped. */
  text = '';
  /** The parameter of a map page. */
  map: Record<string, unknown> = {};
  /** Other screens may leave something here for this one while it is open. */
  readonly arguments: Record<string, unknown> = {};

  /** Whether the user's name lies over the screen; when not given, it is as on the screen beneath. */
  watermark?: boolean;
  overlays: Overlay[] = [];
  /** Closed already, and shown only until the transition has ended. */
  leaving = false;
  /** Comes and goes where it is instead of from the side. */
  readonly fades: boolean = false;

  readonly closed: Promise<unknown>;
  private finish!: (result: unknown) => void;
  private releaseBack = () => {};

  constructor(
    /** The route's path; with a parameter the screen is not found by its path again. */
    readonly name: string,
    readonly view: ComponentType,
  ) {
    this.closed = new Promise((resolve) => {
      this.finish = resolve;
    });
  }

  get topOverlay(): Overlay | undefined {
    return this.overlays.findLast((overlay) => !overlay.leaving);
  }

  opened(releaseBack: () => void): void {
    this.releaseBack = releaseBack;
  }

  close(result?: unknown): void {
    this.leaving = true;
    this.releaseBack();
    for (const overlay of [...this.overlays]) overlay.close();
    this.finish(result);
  }
}

/** A photo grows out of the screen that shows it small. */
export class FadeRoute extends ScreenRoute {
  override readonly fades = true;

  constructor(view: ComponentType) {
    super('', view);
  }
}
