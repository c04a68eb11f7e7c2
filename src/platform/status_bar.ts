/** Colours the phone's status bar like the top of the screen. */
export function setStatusBar(colour: string): void {
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', colour);
}
