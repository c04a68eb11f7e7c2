import encodeQR from 'qr';
import { assign } from '@/utils/assign';

/** Draws a QR code with its white margin on a square picture. */
export function drawQrCode(text: string, side: number): HTMLCanvasElement {
  const rows = encodeQR(text, 'raw', { border: 4 });
  const points = canvas(rows.length);
  const ink = points.getContext('2d')!;
  for (const [y, row] of rows.entries()) {
    for (const [x, isDark] of row.entries()) {
      ink.fillStyle = isDark ? '#000' : '#fff';
      ink.fillRect(x, y, 1, 1);
    }
  }
  const picture = canvas(side);
  const context = picture.getContext('2d')!;
  context.imageSmoothingEnabled = false;
  context.drawImage(points, 0, 0, side, side);
  return picture;
}

const canvas = (side: number) =>
  assign(document.createElement('canvas'), { width: side, height: side });
