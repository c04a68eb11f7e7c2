// The watermark camera and its album are screens, which lie above the kit: start-up hands them in.

export interface WatermarkPhoto {
  /** In the documents folder. */
  path: string;
  lat: string;
  lng: string;
  directionangle: string;
}

export class WatermarkPhotos {
  /**
   * Takes a photo; nothing when the camera is left without one.
   * @param address written on the photo when the position gives none
   */
  static take: (address: string) => Promise<WatermarkPhoto | undefined>;

  /** The paths, in the documents folder, of the photos that the user chooses. */
  static choose: () => Promise<string[]>;
}
