// Where the map package of a town lies in the documents directory.
import type { Town } from '@/model/workbench/town';

/** One name, neither a path nor hidden. */
const plainName = /^[^./\\][^/\\]*$/;

/** Whether a town has a package whose names, which come from outside, may become paths. */
export const hasPackage = ({ pac, fileid, filename }: Town): boolean =>
  fileid !== '无' &&
  /^\d{6,}$/.test(pac ?? '') &&
  [fileid, filename].every((name) => plainName.test(name ?? ''));

export function packagePaths({ pac, fileid, filename }: Town) {
  const county = `layer/${pac?.slice(0, 6)}`;
  return {
    /** What has arrived of the package, until it is unpacked. */
    zip: `gis/layer/${fileid}temp0`,
    /** The packages of one county are unpacked side by side. */
    county: `gis/${county}`,
    /** The folder that the package brings, within "gis/". */
    path: `${county}/${filename?.split('.')[0]}`,
  };
}
