// What the environment variables say about this deployment, checked once before the server starts.
import type { Settings } from '../src/platform/settings';

/** Opens the sample gateway only: everybody can read it here. */
const SAMPLE_KEY = 'hesuitong-sample';

export interface Deployment {
  port: number;
  /** From each base address that the page knows to the gateway behind it, '' where there is none. */
  gateways: Record<string, string>;
  settings: Settings;
}

/** Throws one sentence for whoever starts the server when a setting is missing or wrong. */
export function readDeployment(variables: NodeJS.ProcessEnv = process.env): Deployment {
  const read = (name: string) => variables[name]?.trim() ?? '';

  /** An address without its last "/", since every path that follows begins with one. */
  const address = (name: string) => {
    if (!read(name)) return '';
    const url = URL.canParse(read(name)) ? new URL(read(name)) : undefined;
    // The page gets to see it, so a password in it would be everybody's.
    if (!/^https?:$/.test(url?.protocol ?? '') || url?.href !== `${url?.origin}${url?.pathname}`) {
      throw new Error(`${name} must be an address like "https://gateway.example.com".`);
    }
    return url.href.replace(/\/+$/, '');
  };

  const production = address('GATEWAY_URL');
  const uat = address('GATEWAY_URL_UAT');
  const test = address('GATEWAY_URL_TEST');
  const aesKey = read('AES_KEY') || SAMPLE_KEY;
  if ((production || uat || test) && aesKey === SAMPLE_KEY) {
    throw new Error(
      'AES_KEY is missing: a real gateway needs the key that it shares with the page.',
    );
  }
  if (Buffer.byteLength(aesKey) !== 16) {
    throw new Error('AES_KEY must be 16 characters long.');
  }

  const environment = Number(read('ENVIRONMENT') || 2);
  if (![1, 2, 3].includes(environment)) {
    throw new Error('ENVIRONMENT must be 2 (production), 3 (acceptance) or 1 (test).');
  }

  const port = Number(read('PORT') || 8764);
  if (!(port >= 0 && port < 65_536)) throw new Error('PORT must be a number below 65536.');

  return {
    port,
    gateways: { '': production, '/uat': uat, '/test': test },
    settings: {
      environment,
      aesKey,
      webUrl: { production, uat, test },
      contentUrl: address('CONTENT_URL'),
      crashUrl: address('CRASH_URL'),
      crashId: { production: read('CRASH_ID'), other: read('CRASH_ID_TEST') },
    },
  };
}
