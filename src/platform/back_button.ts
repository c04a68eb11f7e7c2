// The phone's back button closes the topmost thing that asked for it.
//
// The browser leaves the application when its history is used up, so every open thing keeps one
// entry there. Things that close by themselves leave theirs behind: it serves the next one.

const handlers: (() => void)[] = [];
let entries = entryOf(history.state);

function entryOf(state: unknown): number {
  return (state as { back?: number } | null)?.back ?? 0;
}

/** Whether the next way back is ours and not the user's. */
let isTidying = false;

function keepEntries() {
  // A new entry would end our way back, which would then count as the user's.
  if (isTidying) return;
  while (entries < handlers.length) history.pushState({ back: ++entries }, '');
}

addEventListener('popstate', ({ state }) => {
  const wentBack = entryOf(state) < entries && !isTidying;
  isTidying = false;
  entries = entryOf(state);
  if (wentBack) handlers.at(-1)?.();
  keepEntries();
});

/** Runs `onBack` at a back press while nothing newer asks for it. The result ends the interest. */
export function interceptBack(onBack: () => void): () => void {
  // Wrapped, so that the same function can be waiting twice.
  const handler = () => onBack();
  handlers.push(handler);
  keepEntries();
  return () => {
    const index = handlers.indexOf(handler);
    if (index >= 0) handlers.splice(index, 1);
  };
}

/**
 * Pages in a frame leave entries of their own, and each would cost the user a press without effect
 * once the frame is gone. Our entry beneath them is left and made anew, which drops them.
 */
export async function forgetFrame(): Promise<void> {
  if (entries === 0 || !window.navigation) return;
  const beneath = navigation.entries()[navigation.currentEntry!.index - 1];
  isTidying = true;
  try {
    const { committed, finished } = navigation.traverseTo(beneath.key);
    await Promise.all([committed, finished]);
  } catch {
    isTidying = false;
    keepEntries();
  }
}

/** Gives the back button back to the browser: the next press leaves the page. */
export function releaseBackButton(): Promise<void> {
  handlers.length = 0;
  return new Promise((resolve) => {
    if (entries === 0) return resolve();
    addEventListener('popstate', () => resolve(), { once: true });
    // Where pages in frames have left entries too, the way may end among those.
    setTimeout(resolve, 500);
    history.go(-entries);
  });
}
