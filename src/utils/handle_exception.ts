// Takes every error that nobody handled, and reports it once consent allows that.
import { reportCrash } from '@/platform/crash_reporter';
import { HttpError } from '@/platform/http';
import { Alert } from './alert';
import { ObjectUtil } from './object_util';
import { isStorageFull, storageFull } from './storage_full';

interface Report {
  errorLine: string;
  errorInfo: string;
}

const mostReports = 500;
const oldestDropped = 200;
const excerptLines = 10;

/** Heads every report; it never holds the token. */
let prefix = '未登录，无token';
let reporterReady = false;
/** Made before the reporter was ready, oldest first. */
let waiting: Report[] = [];
const sent: Report[] = [];

export function setBuglyWithUserToken(token: string): void {
  prefix = token === '' ? '未登录，无token' : '已登录';
}

/** From now on reports leave the device. */
export function setReporterReady(): void {
  reporterReady = true;
}

/** Sends everything that escapes the code of a window to `handleException`. */
export function handleUntreatedException(from: Window = window): void {
  from.addEventListener('error', ({ error, message }) => handleException(error ?? message));
  from.addEventListener('unhandledrejection', ({ reason }) => handleException(reason));
}

export function handleException(error: unknown, stackTrace = (error as Error | null)?.stack): void {
  // A failed request was shown to the user by the network layer.
  if (error instanceof HttpError) return;
  const lines = String(stackTrace ?? null).split('\n');
  const message = ObjectUtil.isEmpty(error) ? 'unknown error' : String(error);
  if (isStorageFull(error)) Alert(storageFull, 3);
  upload({
    errorLine: lines.length < 2 ? 'unknown line' : lines.slice(0, excerptLines).join('\n'),
    errorInfo: `${prefix}\n${message}`,
  });
}

function upload(report: Report): void {
  for (const list of [waiting, sent]) {
    if (list.length > mostReports) list.splice(0, oldestDropped);
  }
  if (reporterReady) {
    for (const earlier of waiting) send(earlier);
    waiting = [];
    if (!isIn(sent, report)) send(report);
  } else if (!isIn(waiting, report)) {
    waiting.push(report);
  }
}

function send(report: Report): void {
  reportCrash(report.errorLine, report.errorInfo);
  sent.push(report);
}

const isIn = (list: Report[], { errorLine, errorInfo }: Report) =>
  list.some((report) => report.errorLine === errorLine && report.errorInfo === errorInfo);
