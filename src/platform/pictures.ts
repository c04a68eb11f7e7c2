// The browser takes longer to open a drawn picture than to lay out a page. So those of the screens
// that come next are opened while the user looks at this one, and stay open.

const open: HTMLImageElement[] = [];

export function openPictures(folder: string, names: readonly string[]): void {
  for (const name of names) {
    const picture = new Image();
    picture.src = `/images/${folder}/${name}.svg`;
    open.push(picture);
  }
}
