// The phone's album. A browser puts pictures there by downloading them.

import { isIPhone } from './application';

/** False when it is no picture. */
export async function saveToAlbum(picture: Blob, name: string): Promise<boolean> {
  const address = URL.createObjectURL(picture);
  // A download has begun by then.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
  } catch {
    return false;
  }
  // On an iPhone's home screen a download covers the application for good. What is shared can go to the album.
  if (isIPhone()) {
    // Only its ending tells the phone that it is a picture.
    const fileName = /\.\w+$/.test(name) ? name : `${name}.jpg`;
    const files = [new File([picture], fileName, { type: picture.type })];
    return navigator.share({ files }).then(
      () => true,
      () => false,
    );
  }
  const link = document.createElement('a');
  Object.assign(link, { href: address, download: name }).click();
  return true;
}

/** Whether the phone can hand pictures to other applications. */
export const canShare = () => 'share' in navigator;

/** Lets the user choose who gets the picture; false when it can't be handed over. */
export async function sharePicture(picture: File): Promise<boolean> {
  try {
    await navigator.share({ files: [picture] });
    return true;
  } catch (error) {
    // The user has changed their mind.
    return (error as Error).name === 'AbortError';
  }
}
