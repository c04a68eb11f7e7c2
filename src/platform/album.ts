// The phone's album. A browser puts pictures there by downloading them.

/** False when it is no picture. */
export async function saveToAlbum(picture: Blob, name: string): Promise<boolean> {
  const address = URL.createObjectURL(picture);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
  } catch {
    URL.revokeObjectURL(address);
    return false;
  }
  const link = document.createElement('a');
  Object.assign(link, { href: address, download: name }).click();
  // The download has begun by then.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
  return true;
}
