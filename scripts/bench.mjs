// The benchmark is written in TypeScript, which Node doesn't run by itself.
import { runnerImport } from 'vite';

await runnerImport('./tests/bench/driver/main.ts');
