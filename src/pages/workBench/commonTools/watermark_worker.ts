// Draws the watermark beside the page; only `watermark_image.ts` talks to it.
import encodeQR from 'qr';
import { answerTask } from '@/platform/worker_task';

export interface Stamp {
  picture: VideoFrame;
  /** The clockwise quarter turns that put the picture upright. */
  turns: number;
  logo: ImageBitmap;
  lines: string[];
  /** The text of the QR code. */
  code: string;
}

answerTask(draw);

const enoughWidth = 1080;

function draw({ picture, turns, logo, lines, code }: Stamp): Promise<Blob> {
  const { displayWidth, displayHeight } = picture;
  const isNarrow = displayWidth < enoughWidth && displayWidth < displayHeight;
  const scale = isNarrow ? enoughWidth / displayWidth : 1;
  const size = [displayWidth * scale, displayHeight * scale] as const;
  const [width, height] = turns % 2 ? [size[1], size[0]] : size;
  // All sizes follow the shorter side.
  const side = Math.min(width, height);
  const band = 0.2 * side;
  const canvas = new OffscreenCanvas(Math.floor(width), Math.floor(height + band));
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#fff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.imageSmoothingQuality = 'high';
  context.translate(width / 2, height / 2);
  context.rotate((turns * Math.PI) / 2);
  context.drawImage(picture, -size[0] / 2, -size[1] / 2, ...size);
  context.resetTransform();
  picture.close();

  const logoHeight = 0.072 * side;
  const logoTop = height + (band - logoHeight) / 2;
  context.drawImage(logo, 0.04 * side, logoTop, 8 * logoHeight, logoHeight);
  logo.close();

  const codeSide = 0.9 * band;
  context.translate(width - codeSide - 0.04 * side, height + 0.05 * band);
  drawCode(context, code, Math.floor(codeSide));
  context.resetTransform();
  drawLines(context, lines, { side, bottom: height });
  return canvas.convertToBlob({ type: 'image/png' });
}

type Context = OffscreenCanvasRenderingContext2D;

function drawLines(
  context: Context,
  lines: string[],
  { side, bottom }: { side: number; bottom: number },
): void {
  const size = 0.04 * side;
  context.font = `500 ${size}px "Noto Sans SC", "Noto Sans CJK SC", sans-serif`;
  context.textBaseline = 'top';
  context.fillStyle = '#fff';
  // White on snow or plastic film can't be read without an edge.
  context.strokeStyle = '#0009';
  context.lineWidth = 0.12 * size;
  context.lineJoin = 'round';
  let top = bottom - 9 * size;
  for (const line of lines) {
    for (const row of wrap(context, line, 0.92 * side).slice(0, 2)) {
      context.strokeText(row, size, top);
      context.fillText(row, size, top);
      top += 1.5 * size;
    }
  }
}

/** Breaks a line between Chinese characters, but not within a number or a word. */
function wrap(context: Context, line: string, width: number): string[] {
  const rows = [''];
  for (const piece of line.match(/[\w.]+|./gu) ?? []) {
    const longer = rows.at(-1) + piece;
    if (context.measureText(longer).width <= width) rows[rows.length - 1] = longer;
    else rows.push(piece);
  }
  return rows;
}

/** Round points, and square marks in three corners. */
function drawCode(context: Context, text: string, side: number): void {
  const bordered = encodeQR(text, 'raw', { ecc: 'low', encoding: 'byte', border: 1 });
  const rows = bordered.slice(1, -1).map((row) => row.slice(1, -1));
  const count = rows.length;
  const unit = side / count;
  const isMark = (x: number, y: number) =>
    (x < 7 && y < 7) || (x < 7 && y >= count - 7) || (x >= count - 7 && y < 7);
  context.fillStyle = '#000';
  context.beginPath();
  for (const [y, row] of rows.entries()) {
    for (const [x, isDark] of row.entries()) {
      if (!isDark || isMark(x, y)) continue;
      context.moveTo((x + 1) * unit, (y + 0.5) * unit);
      context.arc((x + 0.5) * unit, (y + 0.5) * unit, unit / 2, 0, 2 * Math.PI);
    }
  }
  context.fill();
  for (const [x, y] of [
    [0, 0],
    [0, count - 7],
    [count - 7, 0],
  ] as const) {
    for (const [inset, colour] of ['#000', '#fff', '#000'].entries()) {
      context.fillStyle = colour;
      const width = (7 - 2 * inset) * unit;
      context.fillRect((x + inset) * unit, (y + inset) * unit, width, width);
    }
  }
}
