// A text message with a code, and the captcha picture that stands before it.
import { type Endpoints, type OpenCall, open, refuse } from './endpoint';

/** Nobody gets a message from here, so the code in it is always the same. */
export const smsCode = '246810';

/** Whether this is the code that went to this phone. */
export const isSentCode = ({ body: { captchaId, captchaVal, phone }, state }: OpenCall) =>
  captchaVal === smsCode && state.smsCodes.get(captchaId) === phone;

/** The digits as 3 × 5 points, row by row. */
export const digits = [
  '111101101101111',
  '010110010010111',
  '111001111100111',
  '111001111001111',
  '101101111001001',
  '111100111001111',
  '111100111101111',
  '111001001001001',
  '111101111101111',
  '111101111001111',
];

const width = 228;
const height = 108;
const point = 14;

/** The digits of a code as a black and white bitmap, unevenly set and with spots between them. */
function draw(code: string): Uint8Array {
  const header = 62;
  const rowBytes = Math.ceil(width / 32) * 4;
  const bitmap = new Uint8Array(header + rowBytes * height);
  const view = new DataView(bitmap.buffer);
  view.setUint16(0, 0x424d);
  for (const [offset, value] of [
    [2, bitmap.length],
    [10, header],
    [14, 40],
    [18, width],
    [22, height],
    [26, 1 + (1 << 16)],
    [46, 2],
    // The two colours: white, and the green of the application.
    [54, 0xffffff],
    [58, 0x1f8f63],
  ] as const) {
    view.setUint32(offset, value, true);
  }

  const paint = (left: number, top: number, size: number) => {
    for (let y = top; y < top + size; y++) {
      for (let x = left; x < left + size; x++) {
        // Rows are kept from the bottom up.
        bitmap[header + (height - 1 - y) * rowBytes + (x >> 3)]! |= 0x80 >> (x & 7);
      }
    }
  };
  const upTo = (limit: number) => Math.floor(Math.random() * limit);
  for (const [place, digit] of [...code].entries()) {
    const [left, top] = [6 + place * 56 + upTo(6), 8 + upTo(22)];
    [...digits[Number(digit)]!].forEach((filled, index) => {
      if (filled === '1')
        paint(left + (index % 3) * point, top + Math.floor(index / 3) * point, point);
    });
  }
  for (let spots = 0; spots < 90; spots++) paint(upTo(width - 3), upTo(height - 3), 3);
  return bitmap;
}

export const captchaEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/captcha/genImg': open(({ state }) => {
    const captchaId = crypto.randomUUID();
    const code = String(Math.floor(1000 + Math.random() * 9000));
    state.captchas.set(captchaId, code);
    const picture = btoa(String.fromCharCode(...draw(code)));
    return { captchaId, captchaImg: `data:image/bmp;base64,${picture}`, captchaTime: '300' };
  }),

  'POST /api/v1/base/public-base-tools/captcha/genSmsCaptcha': open(({ body, state }) => {
    const { imgCaptchaCode, imgCaptchaId, phone } = body;
    const code = state.captchas.get(imgCaptchaId);
    if (!code || code !== imgCaptchaCode) return refuse('图形验证码错误，请重新输入');
    state.captchas.delete(imgCaptchaId);
    const captchaId = crypto.randomUUID();
    state.smsCodes.set(captchaId, phone);
    return { captchaId, captchaTime: '300' };
  }),
};
