// Real photographs, drawn for a test.

type Paint = (context: OffscreenCanvasRenderingContext2D) => void;

/** A JPEG whose left half is red and whose right half is green, unless it is painted otherwise. */
export function drawPicture(width: number, height: number, paint: Paint = paintHalves) {
  const canvas = new OffscreenCanvas(width, height);
  paint(canvas.getContext('2d')!);
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 });
}

const paintHalves: Paint = (context) => {
  const { width, height } = context.canvas;
  context.fillStyle = '#f00';
  context.fillRect(0, 0, width, height);
  context.fillStyle = '#0f0';
  context.fillRect(width / 2, 0, width, height);
};

/** Colours without any order, which no JPEG makes small. */
export const paintNoise: Paint = (context) => {
  const { width, height } = context.canvas;
  const pixels = new Uint32Array(width * height);
  let last = 1;
  for (let i = 0; i < pixels.length; i++) {
    last = Math.imul(last, 1664525) + 1013904223;
    pixels[i] = (last >>> 8) | 0xff000000;
  }
  context.putImageData(new ImageData(new Uint8ClampedArray(pixels.buffer), width, height), 0, 0);
};
