/** Makes a function that does one piece of work at a time: what is asked for meanwhile is left out. */
export function oneAtATime(): (work: () => Promise<unknown>) => Promise<void> {
  let isBusy = false;
  return async (work) => {
    if (isBusy) return;
    isBusy = true;
    try {
      await work();
    } finally {
      isBusy = false;
    }
  };
}
