type Tile = Uint8Array<ArrayBuffer>;

export const tileFolders = 50;

/** 5,000 files by path; like pictures, they hardly get smaller by packing. */
export function sampleTiles(): Record<string, Tile> {
  const tiles: Record<string, Tile> = {};
  for (let tile = 0; tile < 5000; tile++) {
    const picture = crypto.getRandomValues(new Uint8Array(8000 + (tile % 7) * 1000));
    tiles[`${tile % tileFolders}/${tile}.png`] = picture.map((byte) => byte & 127);
  }
  return tiles;
}
