/** Colours the phone's status bar like the top of the screen. The result gives back the colour before. */
export function setStatusBar(colour: string): () => void {
  const bar = document.querySelector('meta[name="theme-color"]');
  const before = bar?.getAttribute('content');
  bar?.setAttribute('content', colour);
  return () => before && bar?.setAttribute('content', before);
}
