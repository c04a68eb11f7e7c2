/** A picture of an image as it stands on the screen, so many times larger. */
export async function drawImage(image: HTMLImageElement, times: number): Promise<Blob> {
  const { clientWidth, clientHeight, naturalWidth, naturalHeight } = image;
  const width = clientWidth * times;
  const height = clientHeight * times;
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#fff';
  context.fillRect(0, 0, width, height);
  // All of it, in its own proportions.
  const scale = Math.min(width / naturalWidth, height / naturalHeight);
  const shown = [naturalWidth * scale, naturalHeight * scale] as const;
  context.drawImage(image, (width - shown[0]) / 2, (height - shown[1]) / 2, ...shown);
  return canvas.convertToBlob({ type: 'image/png' });
}
