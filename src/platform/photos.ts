// The phone's album and its own camera, both through the browser's file chooser.

import { isIPhone } from './application';

export type Access = 'photos' | 'camera' | 'storage';

/**
 * Whether the user has refused the access for good. What the browser has no right for is open to
 * everyone: its chooser shows the album, and it saves downloads, without one.
 */
export async function accessState(access: Access): Promise<PermissionState> {
  try {
    return (await navigator.permissions.query({ name: access as PermissionName })).state;
  } catch {
    return 'granted';
  }
}

/** Photos from the album; none when the user cancels. */
export const pickPhotos = (several: boolean) => choose({ multiple: several });

/** One photo of the rear camera; none when the user cancels. */
export const takePhoto = () => choose({ capture: 'environment' });

function choose(options: Partial<HTMLInputElement>): Promise<File[]> {
  const input = document.createElement('input');
  // Where all pictures are accepted, iPhones hand over a kind that only they can show.
  const accept = isIPhone() ? 'image/jpeg,image/png' : 'image/*';
  Object.assign(input, { type: 'file', accept, hidden: true }, options);
  // Outside the page the browser may drop it before the user has chosen.
  document.body.append(input);
  return new Promise<File[]>((resolve) => {
    input.onchange = () => resolve([...(input.files ?? [])]);
    input.oncancel = () => resolve([]);
    input.click();
  }).finally(() => input.remove());
}
