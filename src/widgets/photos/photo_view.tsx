import { type CSSProperties, useEffect, useState } from 'react';
import { ZoomView } from '@/widgets/base/zoom_view';
import type { Photo } from './img_model';
import { photoAddress, releaseAddress } from './photo_address';
import css from './photo_view.module.css';

interface Props {
  photo: Photo;
  /** Says which photo it is, to those who can't see it. */
  label: string;
}

/** A photo as large as its place allows; two fingers or a double tap enlarge it. */
export function PhotoView({ photo, label }: Props) {
  const [address, setAddress] = useState<string>();
  const [ratio, setRatio] = useState<number>();
  const [failed, setFailed] = useState(false);

  useEffect(() => {
    let isWanted = true;
    const reading = photoAddress(photo);
    reading.then((address) => isWanted && setAddress(address));
    return () => {
      isWanted = false;
      reading.then(releaseAddress);
    };
  }, [photo]);

  if (failed) {
    return (
      <button type="button" className={css.failure} onClick={() => setFailed(false)}>
        <img src="/images/common/jiazaitupianshibai_big.svg" alt={label} />
        图片加载失败，点击重试
      </button>
    );
  }
  return (
    <>
      {!ratio && <span className={css.loading} />}
      <ZoomView>
        <img
          src={address}
          alt={label}
          className={css.photo}
          style={{ '--ratio': ratio } as CSSProperties}
          decoding="async"
          onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) =>
            setRatio(naturalWidth / naturalHeight)
          }
          onError={() => setFailed(true)}
        />
      </ZoomView>
    </>
  );
}
