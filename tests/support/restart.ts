let restarts = 0;

/** A module of `src/` as a new start of the application finds it, with nothing in memory. */
export const restarted = <T>(path: string): Promise<T> =>
  import(/* @vite-ignore */ `/src/${path}?restart=${++restarts}`);
