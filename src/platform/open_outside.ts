/** What the browser would show in place of the application, or run inside of it. */
const inside = ['about:', 'blob:', 'chrome:', 'data:', 'file:', 'filesystem:', 'javascript:'];

/** Opens an address outside of the application: a web page in the browser, a number in the dialler. */
export function openOutside({ protocol, href }: URL): void {
  if (inside.includes(protocol)) return;
  if (/^https?:$/.test(protocol)) window.open(href, '_blank', 'noopener');
  else location.assign(href);
}
