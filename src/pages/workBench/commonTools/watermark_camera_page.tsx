import {
  type CSSProperties,
  type MouseEvent,
  type TouchEvent,
  useEffect,
  useLayoutEffect,
  useRef,
} from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import { interceptBack } from '@/platform/back_button';
import type { Camera } from '@/platform/camera';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { ZoomView } from '@/widgets/base/zoom_view';
import { Thumbnail } from '@/widgets/photos/thumbnail';
import css from './watermark_camera_page.module.css';
import { WatermarkCameraPageState } from './watermark_camera_page_state';

/** Takes photographs that say where, when and by whom they were taken. */
export default function WatermarkCameraPage() {
  const state = useScreenState(WatermarkCameraPageState);
  const { camera, shot } = state;
  const isLive = camera?.isRunning ?? false;
  const ratio = (isLive && camera?.aspectRatio) || 1;
  return (
    <main className={css.page} style={{ '--ratio': ratio } as CSSProperties}>
      <h1 className="spoken">水印相机</h1>
      {shot ? (
        <Review view={camera!.view} turns={shot.turns} onBack={state.onReturnToCamera} />
      ) : (
        <div className={css.preview}>
          {isLive ? <Preview state={state} camera={camera!} /> : <Waiting />}
        </div>
      )}
      <div className={css.controls}>
        {shot ? (
          <RoundButton
            icon="watermarkdetel"
            label="重拍"
            className={css.close}
            onPressed={state.onReturnToCamera}
          />
        ) : (
          <>
            <RoundButton
              icon="watermarkdetel"
              label="关闭"
              className={css.close}
              onPressed={() => RouterUtil.pop()}
            />
            <RoundButton
              icon="watermarkagain"
              label="切换镜头"
              className={css.switch}
              onPressed={state.onSwitchCameraPressed}
            />
          </>
        )}
        <div className={classNames(css.place, WYXStyles.s15_cFFFFFFFF)}>
          {state.placeLines.map((line) => (
            <p key={line.slice(0, 4)}>{line}</p>
          ))}
        </div>
        {shot ? (
          <RoundButton
            icon="icon_save"
            label="保存"
            className={css.save}
            onPressed={state.saveWatermarkedImage}
          />
        ) : (
          <BottomBar state={state} />
        )}
      </div>
    </main>
  );
}

interface StateProps {
  state: WatermarkCameraPageState;
}

function BottomBar({ state }: StateProps) {
  return (
    <div className={css.bar}>
      <button
        type="button"
        className={css.album}
        aria-label="水印照片"
        onClick={state.onImagePreviewPressed}
      >
        {state.lastPhoto ? (
          <Thumbnail photo={state.lastPhoto} />
        ) : (
          <img src="/images/workbench/xiangce.svg" alt="" />
        )}
      </button>
      <button
        type="button"
        className={css.shutter}
        aria-label="拍照"
        onClick={state.onCaptureButtonPressed}
      >
        <img src="/images/workbench/watermarktake.svg" alt="" />
      </button>
      <span className={css.balance} />
    </div>
  );
}

const Waiting = () => (
  <div className={classNames(css.waiting, WYXStyles.s16_cFFFFFFFF)} role="status">
    <span className={css.spinner} />
    正在初始化相机...
  </div>
);

/** What the camera sees. A tap focuses, and two fingers enlarge. */
function Preview({ state, camera }: StateProps & { camera: Camera }) {
  const distance = useRef(0);
  const focus = ({ clientX, clientY, currentTarget }: MouseEvent) => {
    const { x, y, width, height } = currentTarget.getBoundingClientRect();
    state.setFocusPoint({ x: clientX - x, y: clientY - y }, { width, height });
  };
  const touched = ({ touches }: TouchEvent) => {
    if (touches.length !== 2) return;
    distance.current = distanceOf(touches);
    state.onScaleStart();
  };
  const moved = ({ touches }: TouchEvent) => {
    if (touches.length === 2) state.onScaleUpdate(distanceOf(touches) / distance.current);
  };
  const { focusPoint: point } = state;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the camera focuses by itself too
    // biome-ignore lint/a11y/useKeyWithClickEvents: the camera focuses by itself too
    <div className={css.view} onClick={focus} onTouchStart={touched} onTouchMove={moved}>
      <Drawn element={camera.view} onShown={() => camera.resume().catch(() => {})} />
      {point && (
        <img
          src="/images/workbench/focus_icon.svg"
          alt=""
          className={css.focus}
          style={{ left: point.x, top: point.y }}
        />
      )}
    </div>
  );
}

const distanceOf = ({ 0: one, 1: other }: TouchEvent['touches']) =>
  Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY);

interface ReviewProps {
  view: HTMLVideoElement;
  turns: number;
  onBack: () => void;
}

/** The view stands still, and is shown upright. Back leads to the live one. */
function Review({ view, turns, onBack }: ReviewProps) {
  useEffect(() => interceptBack(onBack), [onBack]);
  const ratio = view.videoWidth / view.videoHeight;
  const style = { '--ratio': turns % 2 ? 1 / ratio : ratio, '--turns': turns };
  return (
    <ZoomView className={css.review} maxZoom={5}>
      <div className={css.photo} style={style as CSSProperties} data-lying={turns % 2 || undefined}>
        <Drawn element={view} />
      </div>
    </ZoomView>
  );
}

interface DrawnProps {
  element: HTMLElement;
  onShown?: () => void;
}

/** Shows an element that draws itself. */
function Drawn({ element, onShown }: DrawnProps) {
  const place = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each element
  useLayoutEffect(() => {
    place.current!.replaceChildren(element);
    onShown?.();
  }, [element]);
  return <div ref={place} className={css.drawn} />;
}

interface RoundButtonProps {
  icon: string;
  label: string;
  className: string;
  onPressed: () => void;
}

const RoundButton = ({ icon, label, className, onPressed }: RoundButtonProps) => (
  <button
    type="button"
    className={classNames(css.round, className)}
    aria-label={label}
    onClick={onPressed}
  >
    <img src={`/images/workbench/${icon}.svg`} alt="" />
  </button>
);
