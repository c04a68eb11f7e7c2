// Photographs with QR codes, as the watermark camera makes them.
import { create } from 'qrcode';
import { drawPicture } from './pictures';

const side = 200;

/** A photo with a code for each text, one below the other. */
export const drawCodes = (...texts: string[]) =>
  drawPicture(1080, 1920, (context) => {
    context.fillStyle = '#7fa83c';
    context.fillRect(0, 0, 1080, 1920);
    for (const [i, text] of texts.entries()) {
      context.setTransform(1, 0, 0, 1, 800, 100 + 300 * i);
      context.fillStyle = '#fff';
      context.fillRect(-20, -20, side + 40, side + 40);
      context.fillStyle = '#000';
      const { data, size } = create(text, { errorCorrectionLevel: 'L' }).modules;
      context.scale(side / size, side / size);
      for (const [place, isDark] of data.entries()) {
        if (isDark) context.fillRect(place % size, Math.floor(place / size), 1, 1);
      }
    }
  });
