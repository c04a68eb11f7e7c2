// Where a web page comes from decides what it may do inside the application.
import { Api } from '@/services/api/api';
import { privacyPolicy } from '@/services/api/documents';

/** What every page may do. None may take the place of the application in its window. */
const sandbox = [
  'allow-scripts',
  'allow-forms',
  'allow-modals',
  'allow-downloads',
  'allow-popups',
  'allow-top-navigation-to-custom-protocols',
];
/** What a page at our own address may not, since it could reach what we store there. */
const elsewhere = ['allow-same-origin', 'allow-popups-to-escape-sandbox'];

export function readAddress(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}

/** Documents that phones open in an application of their own. */
const officeFile = /\.(docx?|xlsx?)$/i;

/** Whether the browser shows it itself; the rest is for other applications. */
export const isWebPage = ({ protocol, href }: URL) =>
  /^https?:$/.test(protocol) && !officeFile.test(href);

/** Pages at the application's own address: the sample gateway's, and stored files. */
export const isOwn = ({ origin }: URL) => origin === location.origin;

/** A page of the insurer at an address of its own. */
export const isInsurers = (origin: string) =>
  origin !== location.origin &&
  [Api.WEB_URL, privacyPolicy()].some((server) => readAddress(server)?.origin === origin);

/** The insurer's pages as the sample gateway has them. */
export const isSample = (url: URL) => isOwn(url) && url.href.startsWith(`${Api.WEB_URL}/app/`);

/** For the browser, in whose history the sign-in token mustn't stay. */
export const withoutToken = ({ href }: URL) => new URL(href.replace(/([?&])token=[^&#]*&?/, '$1'));

/** What the frame around a page lets it do. */
export function rightsOf(url: URL): { sandbox: string; allow?: string } {
  return {
    sandbox: [...sandbox, ...(isOwn(url) ? [] : elsewhere)].join(' '),
    // The browser still asks the user.
    allow: isInsurers(url.origin) || isSample(url) ? 'camera; microphone; geolocation' : undefined,
  };
}
