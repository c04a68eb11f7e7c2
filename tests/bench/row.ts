/** One line of the benchmark's table. */
export interface Row {
  what: string;
  measured: number;
  /** The bare page or engine doing the same. */
  beside?: number;
  atMost: number;
  /** Milliseconds unless it says otherwise. */
  unit?: 'ms' | 'kB' | '';
}

declare global {
  interface Window {
    /** What a file of modules/ measures. */
    measure: (name: string) => Promise<Row[]>;
  }
}
