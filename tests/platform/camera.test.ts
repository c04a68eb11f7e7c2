import { expect, onTestFinished, test } from 'vitest';
import { Camera } from '@/platform/camera';

/** What a canvas shows of a picture, small enough to compare. */
function draw(picture: VideoFrame): Uint8ClampedArray {
  const context = new OffscreenCanvas(32, 18).getContext('2d')!;
  context.drawImage(picture, 0, 0, 32, 18);
  picture.close();
  return context.getImageData(0, 0, 32, 18).data;
}

test('a browser that draws frames whole gets the same part of the view', async () => {
  const camera = await Camera.start({ facingMode: 'environment' }, [1080, 1920], 10_000);
  onTestFinished(() => camera.release());
  await camera.setZoom(2);
  const part = draw(camera.takePicture());
  Object.assign(camera, { drawsAsSeen: false });
  const drawn = draw(camera.picture());
  const differences = drawn.map((value, index) => Math.abs(value - part[index]!));
  expect(Math.max(...differences)).toBeLessThan(24);
  expect(new Set(part).size).toBeGreaterThan(3);
});
