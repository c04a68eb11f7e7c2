// The phone's cameras: a live view, and the pictures in it.

export type Lens = 'back' | 'front' | 'external';

/** How many pixels the shorter and the longer side should have. */
export type Resolution = readonly [shorter: number, longer: number];

/** A lens, or one camera by its id. */
export type Choice = Pick<MediaTrackConstraintSet, 'facingMode' | 'deviceId'>;

/** What phones know beyond the standard. */
interface Controls extends MediaTrackConstraintSet {
  zoom?: number;
  pointsOfInterest?: { x: number; y: number }[];
}

const lenses: Record<string, Lens> = { environment: 'back', user: 'front' };

export const listCameras = async (): Promise<MediaDeviceInfo[]> =>
  (await navigator.mediaDevices.enumerateDevices()).filter(({ kind }) => kind === 'videoinput');

/**
 * Whether a canvas draws only what is to be seen of a frame, and upright. Safari draws all that the chip
 * has seen, and as it lies in the phone.
 */
function drawsAsSeen(): boolean {
  const context = new OffscreenCanvas(4, 2).getContext('2d', { willReadFrequently: true })!;
  context.fillRect(0, 0, 2, 2);
  const visibleRect = { x: 2, y: 0, width: 2, height: 2 };
  const empty = new VideoFrame(context.canvas, { timestamp: 0, visibleRect });
  context.clearRect(0, 0, 4, 2);
  context.drawImage(empty, 0, 0, 4, 2);
  empty.close();
  return context.getImageData(0, 0, 1, 1).data[3] === 0;
}

/** A camera that runs until it is released. */
export class Camera {
  /** Shows what the camera sees, wherever it is put. */
  readonly view = document.createElement('video');
  private readonly track: MediaStreamTrack;
  /** The zoom at the start, which counts as 1; none where the camera has no zoom of its own. */
  private readonly unit: number | undefined;
  /** What part of the view such a camera shows, as a factor. */
  private enlarged = 1;
  private readonly drawsAsSeen = drawsAsSeen();

  private constructor(stream: MediaStream) {
    this.track = stream.getVideoTracks()[0]!;
    this.unit = (this.track.getSettings() as Controls).zoom;
    Object.assign(this.view, { srcObject: stream, muted: true, playsInline: true });
  }

  /** Asks the user, unless that is settled. Fails when the camera doesn't start in time. */
  static async start(choice: Choice, size: Resolution, timeoutMs: number): Promise<Camera> {
    const [height, width] = size.map((ideal) => ({ ideal }));
    // Without these wishes, the browser cuts pictures to size, and some cameras don't zoom.
    const wishes = { resizeMode: 'none', zoom: true };
    const video = { ...choice, width, height, ...wishes } as MediaTrackConstraints;
    const camera = new Camera(await navigator.mediaDevices.getUserMedia({ video }));
    try {
      await inTime(camera.view.play(), timeoutMs);
      return camera;
    } catch (error) {
      camera.release();
      throw error;
    }
  }

  get id(): string | undefined {
    return this.track.getSettings().deviceId;
  }

  get lens(): Lens {
    return lenses[this.track.getSettings().facingMode ?? ''] ?? 'external';
  }

  /** False once it was released, or taken away by the phone. */
  get isRunning(): boolean {
    return this.track.readyState === 'live';
  }

  /** Width by height of the view. */
  get aspectRatio(): number {
    return this.view.videoWidth / this.view.videoHeight;
  }

  /** Runs `listener` when the view has another shape, and when the phone has taken the camera away. */
  onChange(listener: () => void): void {
    this.view.onresize = listener;
    this.track.onended = listener;
  }

  /** The least and the greatest zoom. */
  get zoomLimits(): [min: number, max: number] {
    const { zoom } = this.track.getCapabilities() as { zoom?: { min: number; max: number } };
    return zoom && this.unit ? [zoom.min / this.unit, zoom.max / this.unit] : [1, 5];
  }

  async setZoom(zoom: number): Promise<void> {
    if (this.unit) return this.control({ zoom: zoom * this.unit });
    this.enlarged = zoom;
    this.view.style.scale = String(zoom);
  }

  /** Focus and light follow this point, from 0 to 1 in both directions. */
  focusOn(x: number, y: number): Promise<void> {
    return this.control({ pointsOfInterest: [{ x, y }] });
  }

  /** What the camera sees at this moment. The view stands still until it is resumed. */
  takePicture(): VideoFrame {
    // While another application has the camera, nobody knows how old the view is.
    const isCurrent = this.isRunning && !this.track.muted;
    if (!isCurrent || this.view.readyState < HTMLMediaElement.HAVE_CURRENT_DATA) {
      throw new Error('The camera gives no picture');
    }
    this.view.pause();
    return this.picture();
  }

  /** The view as it stands. */
  picture(): VideoFrame {
    const { videoWidth: width, videoHeight: height } = this.view;
    // A picture's colours lie in blocks of four.
    const even = (length: number) => 2 * Math.floor(length / 2);
    const [w, h] = [even(width / this.enlarged), even(height / this.enlarged)];
    const [x, y] = [even((width - w) / 2), even((height - h) / 2)];
    if (!this.drawsAsSeen) {
      const canvas = new OffscreenCanvas(width, height);
      canvas.getContext('2d')!.drawImage(this.view, x, y, w, h, 0, 0, width, height);
      return new VideoFrame(canvas, { timestamp: 0 });
    }
    return new VideoFrame(this.view, {
      timestamp: 0,
      visibleRect: { x, y, width: w, height: h },
      displayWidth: width,
      displayHeight: height,
    });
  }

  /** Goes on after the view stood still or was out of sight. */
  async resume(): Promise<void> {
    await this.view.play();
  }

  release(): void {
    this.track.stop();
    this.view.srcObject = null;
  }

  private control(controls: Controls): Promise<void> {
    return this.track.applyConstraints({ advanced: [controls] });
  }
}

function inTime<T>(step: Promise<T>, timeoutMs: number): Promise<T> {
  let timer: ReturnType<typeof setTimeout>;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The camera does not answer')), timeoutMs);
  });
  return Promise.race([step, late]).finally(() => clearTimeout(timer));
}
