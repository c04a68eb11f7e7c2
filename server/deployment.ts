// What the environment variables say about this deployment, checked once before the server starts.
import type { Settings } from '../src/platform/settings';

/** Everybody can read this key here, so it opens the sample gateway only. */
const sampleKey = 'hesuitong-sample';

export interface Deployment {
  port: number;
  /** From each base address that the page knows to the gateway behind it, '' where there is none. */
  gateways: Record<string, string>;
  /** The outside map-data service and its access token, '' where there is none. */
  gis: { url: string; token: string };
  settings: Settings;
}

/** Throws one sentence for whoever starts the server when a setting is missing or wrong. */
export function readDeployment(variables = process.env): Deployment {
  const read = (name: string) => variables[name]?.trim() ?? '';

  /** Without its last "/", since every path that follows begins with one. */
  const address = (name: string) => {
    if (!read(name)) return '';
    const url = URL.canParse(read(name)) ? new URL(read(name)) : undefined;
    // The page gets to see it, so it can't hold a password either.
    if (!/^https?:$/.test(url?.protocol ?? '') || url?.href !== `${url?.origin}${url?.pathname}`) {
      throw new Error(`${name} must be an address like "https://gateway.example.com".`);
    }
    return url.href.replace(/\/+$/, '');
  };

  const production = address('GATEWAY_URL');
  const uat = address('GATEWAY_URL_UAT');
  const test = address('GATEWAY_URL_TEST');
  const gis = { url: address('GIS_URL'), token: read('GIS_TOKEN') };
  const contentUrl = address('CONTENT_URL');
  const crashUrl = read('CRASH_URL');
  const environment = Number(read('ENVIRONMENT') || 2);
  const port = Number(read('PORT') || 8764);
  const aesKey = read('AES_KEY') || sampleKey;

  const check = (holds: unknown, otherwise: string) => {
    if (!holds) throw new Error(otherwise);
  };
  check([1, 2, 3].includes(environment), 'ENVIRONMENT must be 1, 2 or 3.');
  check(port >= 0 && port < 65_536, 'PORT must be a number below 65536.');
  check(Buffer.byteLength(aesKey) === 16, 'AES_KEY must be 16 characters long.');
  check(!crashUrl || /^https?:\/\/\w/.test(crashUrl), 'CRASH_URL must begin with "https://".');
  check(!gis.url || gis.token, 'GIS_TOKEN is missing: the service at GIS_URL asks for it.');
  if (production || uat || test) {
    check(aesKey !== sampleKey, 'AES_KEY is missing: a real gateway has a key of its own.');
    check(contentUrl, 'CONTENT_URL is missing: the privacy policy that users agree to lies there.');
    check(production || environment !== 2, 'GATEWAY_URL is missing.');
    check(uat || environment !== 3, 'GATEWAY_URL_UAT is missing, and ENVIRONMENT is 3.');
    check(test || environment !== 1, 'GATEWAY_URL_TEST is missing, and ENVIRONMENT is 1.');
  }

  return {
    port,
    gateways: { '': production, '/uat': uat, '/test': test },
    gis,
    settings: {
      environment,
      aesKey,
      webUrl: { production, uat, test },
      contentUrl,
      crashUrl,
      crashId: { production: read('CRASH_ID'), other: read('CRASH_ID_TEST') },
      businessLine: read('BUSINESS_LINE') || 'AGRICULTURE',
      servicePhone: read('SERVICE_PHONE') || '4000003208',
      makerNotice: read('MAKER_NOTICE') || '青岚财产保险股份有限公司',
    },
  };
}
