// What the map application and the page around it know of each other; the map imports these types.
import type { MapParameters } from '@/services/workbench/open_map';
import type { GisHandlers, UnsavedPhoto } from './gis_handlers';

export type { MapParameters, UnsavedPhoto };

export type CallHandler = <Name extends keyof GisHandlers>(
  name: Name,
  ...args: Parameters<GisHandlers[Name]>
) => ReturnType<GisHandlers[Name]>;

export interface MapWindow extends Window {
  /** The map defines it while it loads. */
  go?: (parameters: MapParameters) => Promise<void>;
  /** The page around it sets it before it calls `go`. */
  callHandler?: CallHandler;
}
