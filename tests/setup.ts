// What holds for every test file.
import '@/theme/base.css';
import { inject, vi } from 'vitest';
import './support/guards';
import './support/new_start';

declare module 'vitest' {
  interface ProvidedContext {
    /** How many milliseconds something may take to come true. */
    patience: number;
  }
}

// A second, as it is by default, is short where several browsers share the machine.
const { waitFor } = vi;
vi.waitFor = (callback, options = inject('patience')) => waitFor(callback, options);
