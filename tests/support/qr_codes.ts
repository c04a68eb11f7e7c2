// Photographs with QR codes, as the watermark camera makes them.
import { drawQrCode } from '@/utils/draw_qr_code';
import { drawPicture } from './pictures';

/** A photo with a code for each text, one below the other. */
export const drawCodes = (...texts: string[]) =>
  drawPicture(1080, 1920, (context) => {
    context.fillStyle = '#7fa83c';
    context.fillRect(0, 0, 1080, 1920);
    for (const [i, text] of texts.entries()) {
      context.drawImage(drawQrCode(text, 240), 780, 80 + 300 * i);
    }
  });
