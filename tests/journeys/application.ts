// What a journey starts with: the built application on a server and a sample gateway of its own.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { test as base } from 'playwright/test';

export { expect } from 'playwright/test';

/** Starts the built server on a free port; resolves when it listens or has given up. */
export async function startServer(variables: Record<string, string> = {}) {
  const server = spawn(process.execPath, ['dist/server/main.js'], {
    // The phones' time, or the two would be on different days for some hours.
    env: { PORT: '0', TZ: 'Asia/Shanghai', ...variables },
  });
  const ended = once(server, 'close');
  let output = '';
  for (const stream of [server.stdout, server.stderr]) {
    stream.setEncoding('utf8').on('data', (text) => {
      output += text;
    });
  }
  await Promise.race([once(server.stdout, 'data'), ended]);
  return {
    url: output.match(/http:\S+/)?.[0] ?? '',
    exitCode: server.exitCode,
    output,
    async stop() {
      server.kill();
      await ended;
    },
  };
}

/** `test.use({ variables: { ENVIRONMENT: '3' } })` sets environment variables of the server. */
export const test = base.extend<{ variables: Record<string, string> }>({
  variables: [{}, { option: true }],
  baseURL: async ({ variables }, use) => {
    const server = await startServer(variables);
    await use(server.url);
    await server.stop();
  },
});
