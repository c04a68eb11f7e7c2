// From the shutter of the watermark camera to the album, beside encoding the same picture once.
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright';
import { launchOptions } from '../../../scripts/chromium.mjs';
import { agree, button, tab } from '../../journeys/steps';

const runs = 5;
const slowdown = 4;
const place = { latitude: 33.024817, longitude: 119.036254 };

export default async function measureCamera({ application }: { application: { url: string } }) {
  const folder = mkdtempSync(join(tmpdir(), 'camera-'));
  const field = join(folder, 'field.mjpeg');
  writeFileSync(field, Buffer.from(await drawField(), 'base64'));
  // Not a private window: those keep files in memory, which a phone doesn't.
  const browser = await chromium.launchPersistentContext(join(folder, 'profile'), {
    ...launchOptions,
    args: [...launchOptions.args, `--use-file-for-fake-video-capture=${field}`],
    baseURL: application.url,
    viewport: { width: 375, height: 667 },
    hasTouch: true,
    isMobile: true,
    geolocation: place,
    permissions: ['geolocation'],
  });
  try {
    const page = await browser.newPage();
    await agree(page);
    await tab(page, '工作台').tap();
    await button(page, '水印相机').tap();
    await page.getByText('拍摄地址').waitFor();
    await page.getByText('正在初始化相机').waitFor({ state: 'detached' });
    await page.waitForTimeout(2000);
    const session = await browser.newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
    const times: Times[] = [];
    for (let run = 0; run < runs; run++) times.push(await measureOnce(page));
    const median = (name: keyof Times) =>
      times.map((one) => one[name]).sort((a, b) => a - b)[Math.floor(runs / 2)]!;
    const beside = median('encode');
    return [
      { what: 'shutter to review', measured: median('review'), beside, atMost: 1.5 * beside },
      { what: 'save to album', measured: median('save'), beside, atMost: 1.5 * beside },
      {
        what: 'longest pause while saving',
        measured: median('pause'),
        beside: median('idle'),
        atMost: median('idle') + 100,
      },
    ];
  } finally {
    await browser.close();
    rmSync(folder, { recursive: true });
  }
}

interface Times {
  review: number;
  save: number;
  /** The longest frame while a photo is saved, and while the camera only shows its view. */
  pause: number;
  idle: number;
  encode: number;
}

async function measureOnce(page: Page): Promise<Times> {
  const review = await timeOfTap(page, '拍照', '[aria-label=保存]');
  await page.waitForTimeout(1000);
  const save = await timeOfTap(page, '保存', '[role=alert]');
  await button(page, '拍照').waitFor();
  const encode = await page.evaluate(encodeNewest);
  // The message goes, and the user aims again.
  await page.waitForTimeout(2500);
  const idle = await page.evaluate(longestFrame);
  return { review: review.time, save: save.time, pause: save.pause, idle, encode };
}

async function timeOfTap(page: Page, name: string, selector: string) {
  const measured = page.evaluate(watchTap, selector);
  await button(page, name).tap();
  return measured;
}

/** Runs in the page: milliseconds from a tap until something is there, and the longest frame. */
async function watchTap(selector: string) {
  const tap = await new Promise<Event>((resolve) => {
    addEventListener('click', resolve, { once: true, capture: true });
  });
  let last = tap.timeStamp;
  let pause = 0;
  while (!document.querySelector(selector)) {
    const now = await new Promise<number>(requestAnimationFrame);
    pause = Math.max(pause, now - last);
    last = now;
  }
  return { time: performance.now() - tap.timeStamp, pause };
}

/** Runs in the page: the longest of the next frames. */
async function longestFrame(): Promise<number> {
  let last = performance.now();
  let longest = 0;
  for (let frame = 0; frame < 60; frame++) {
    const now = await new Promise<number>(requestAnimationFrame);
    longest = Math.max(longest, now - last);
    last = now;
  }
  return longest;
}

/** Runs in the page: milliseconds to encode the newest photo of the album, beside the page too. */
async function encodeNewest(): Promise<number> {
  let folder = await navigator.storage.getDirectory();
  for (const name of ['documents', 'cameraimages', 'camera']) {
    folder = await folder.getDirectoryHandle(name);
  }
  const names: string[] = [];
  for await (const name of folder.keys()) names.push(name);
  const file = await (await folder.getFileHandle(names.sort().at(-1)!)).getFile();
  const picture = await createImageBitmap(file);
  const script = `onmessage = async ({ data }) => {
    const start = performance.now();
    const canvas = new OffscreenCanvas(data.width, data.height);
    canvas.getContext('2d').drawImage(data, 0, 0);
    await canvas.convertToBlob();
    postMessage(performance.now() - start);
  }`;
  const worker = new Worker(URL.createObjectURL(new Blob([script])));
  worker.postMessage(picture, [picture]);
  const { data } = await new Promise<MessageEvent<number>>((resolve) => {
    worker.onmessage = resolve;
  });
  worker.terminate();
  return data;
}

/** A photograph with as much detail as a field has, in Base64. */
async function drawField(): Promise<string> {
  const browser = await chromium.launch(launchOptions);
  const page = await browser.newPage();
  const address = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(1080, 1920);
    const context = canvas.getContext('2d')!;
    for (let blade = 0; blade < 20_000; blade++) {
      const [x, y] = [Math.random() * 1080, Math.random() * 1920];
      context.strokeStyle = `hsl(${60 + 40 * Math.random()} 60% ${25 + 40 * Math.random()}%)`;
      context.lineWidth = 1 + y / 400;
      context.beginPath();
      context.moveTo(x, y);
      context.lineTo(x + 20 * Math.random() - 10, y - y / 15);
      context.stroke();
    }
    const picture = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 });
    return new Promise<string>((resolve) => {
      const reader = new FileReader();
      reader.onload = () => resolve(reader.result as string);
      reader.readAsDataURL(picture);
    });
  });
  await browser.close();
  return address.split(',')[1]!;
}
