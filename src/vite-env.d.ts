/// <reference types="vite/client" />

declare const __APP_VERSION__: string;
/** The paths of the offline map's files below `/dist_outline/`. */
declare const __MAP_FILES__: string[];
