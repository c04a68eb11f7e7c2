// The camera for screens: nothing here fails, and what doesn't work at once is tried again.
import { Camera, type Choice, type Resolution } from '@/platform/camera';
import { LogUtil } from '@/utils/log_util';

/** Some phones can't show and photograph at their highest resolution. */
const resolutions: Resolution[] = [
  [1080, 1920],
  [720, 1280],
  [480, 720],
  [240, 320],
];
const attempts = 3;
const startTimeoutMs = 10_000;

/** What no other attempt changes: the user's refusal, and a phone without a camera. */
const isFinal = (error: unknown) =>
  ['NotAllowedError', 'NotFoundError'].includes((error as Error).name);

export class CameraHelper {
  /** Nothing when the camera doesn't start, or nobody `isWanted` it any more. */
  static async createControllerWithFallback(
    choice: Choice,
    isWanted: () => boolean,
  ): Promise<Camera | null> {
    for (const size of resolutions) {
      for (let attempt = 1; attempt <= attempts && isWanted(); attempt++) {
        try {
          const camera = await Camera.start(choice, size, startTimeoutMs);
          if (isWanted()) return camera;
          camera.release();
        } catch (error) {
          LogUtil.get().warning(`CameraHelper: ${size} failed (${attempt}): ${error}`);
          if (isFinal(error)) return null;
          if (attempt < attempts) await pause(attempt * 500);
        }
      }
    }
    return null;
  }

  static safeTakePicture(camera: Camera): VideoFrame | null {
    try {
      return camera.takePicture();
    } catch (error) {
      LogUtil.get().warning(`CameraHelper: taking a picture: ${error}`);
      return null;
    }
  }

  /** The position lies in a view of this size. */
  static async safeSetFocusAndExposurePoint(
    camera: Camera,
    position: { x: number; y: number },
    size: { width: number; height: number },
  ): Promise<void> {
    const x = clamp(position.x / size.width, 0, 1);
    const y = clamp(position.y / size.height, 0, 1);
    await safely('focus point', camera.focusOn(x, y));
  }

  static async safeSetCameraSettings(camera: Camera, zoomLevel: number): Promise<void> {
    await safely('zoom', camera.setZoom(zoomLevel));
  }
}

/** Not every camera can do it. */
const safely = (what: string, step: Promise<void>) =>
  step.catch((error) => LogUtil.get().warning(`CameraHelper: ${what}: ${error}`));

export const clamp = (value: number, min: number, max: number) =>
  Math.min(Math.max(value, min), max);

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
