// Puts the phone somewhere, and answers the browser's question whether the page may know it.
import { onTestFinished } from 'vitest';
import { cdp } from 'vitest/browser';

const browser = cdp() as unknown as {
  send(method: string, parameters?: object): Promise<{ targetInfo: { browserContextId: string } }>;
};

export async function answerPermission(setting: 'granted' | 'denied'): Promise<void> {
  const { targetInfo } = await browser.send('Target.getTargetInfo');
  const { browserContextId } = targetInfo;
  const permission = { name: 'geolocation' };
  await browser.send('Browser.setPermission', { permission, setting, browserContextId });
  onTestFinished(async () => {
    await browser.send('Browser.resetPermissions', { browserContextId });
  });
}

export async function movePhone(latitude: number, longitude: number, accuracy = 10): Promise<void> {
  onTestFinished(losePhone);
  await browser.send('Emulation.setGeolocationOverride', { latitude, longitude, accuracy });
}

/** No satellites, no network. */
export async function losePhone(): Promise<void> {
  await browser.send('Emulation.setGeolocationOverride', {});
}
