// Crash reports go to the address of the settings; without one they stay in the console.
import { settings } from './settings';

let appId = '';
let userId = '';

export function startCrashReporter(id: string): void {
  appId = id;
}

/** The user whose device it is, by code. */
export function setCrashUser(id: string): void {
  userId = id;
}

export function reportCrash(message: string, detail: string): void {
  if (settings.crashUrl === '') {
    console.error(`${detail}\n${message}`);
    return;
  }
  const report = { appId, userId, version: __APP_VERSION__, message, detail };
  // A plain text body needs no permission from the receiver; the page may close meanwhile.
  navigator.sendBeacon(settings.crashUrl, JSON.stringify(report));
}
