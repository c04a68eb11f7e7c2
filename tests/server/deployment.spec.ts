import { expect, startServer, test } from '../journeys/application';

const GATEWAY_URL = 'http://localhost:9';
const AES_KEY = '0123456789abcdef';

test('refuses to start with settings that cannot work', async () => {
  const cases: [variables: Record<string, string>, named: string][] = [
    [{ GATEWAY_URL }, 'AES_KEY'],
    [{ GATEWAY_URL_TEST: GATEWAY_URL, AES_KEY: 'hesuitong-sample' }, 'AES_KEY'],
    [{ GATEWAY_URL, AES_KEY: 'short' }, 'AES_KEY'],
    [{ GATEWAY_URL, AES_KEY: '十六个字符的密钥一二三四五六七八' }, 'AES_KEY'],
    [{ GATEWAY_URL: 'gateway.example', AES_KEY }, 'GATEWAY_URL'],
    [{ GATEWAY_URL: 'http://user:secret@localhost', AES_KEY }, 'GATEWAY_URL'],
    [{ ENVIRONMENT: 'production' }, 'ENVIRONMENT'],
    [{ PORT: 'http' }, 'PORT'],
  ];
  for (const [variables, named] of cases) {
    const { exitCode, output } = await startServer(variables);
    expect({ variables, exitCode }).toEqual({ variables, exitCode: 1 });
    expect(output).toMatch(new RegExp(`^[^\n]*\\b${named}\\b[^\n]*\\.\n$`));
    expect(output).not.toContain('secret');
  }
});
