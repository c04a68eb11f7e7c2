import { useEffect, useRef, useState } from 'react';
import type { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { onReconnect } from '@/platform/application';
import { smallPhoto } from './small_photo';
import css from './thumbnail.module.css';

interface Props {
  photo: ResponseMaterialDto;
}

const placeholder = '/images/common/placeholder.svg';
const failure = '/images/common/jiazaitupianshibai_big.svg';

/** The next screen is fetched ahead, by browsers that know how. */
const nearby = { scrollMargin: '0px 0px 100%' };

/** The picture on a photo's tile, fetched while the tile is on the screen or near it. */
export function Thumbnail({ photo }: Props) {
  const tile = useRef<HTMLImageElement>(null);
  // Until another photo has come, the old one stays.
  const [address, setAddress] = useState(placeholder);

  useEffect(() => {
    let visit: AbortController | undefined;
    const observer = new IntersectionObserver(async (changes) => {
      visit?.abort();
      if (!changes.at(-1)!.isIntersecting) return;
      visit = new AbortController();
      const { signal } = visit;
      const picture = await smallPhoto(photo, tile.current!, signal).catch(() => null);
      if (signal.aborted) return;
      // What has failed is tried again when the tile comes back, or the network.
      if (picture) stop();
      setAddress(picture ? URL.createObjectURL(picture) : failure);
    }, nearby);
    const look = () => {
      observer.disconnect();
      observer.observe(tile.current!);
    };
    const stopListening = onReconnect(look);
    const stop = () => {
      stopListening();
      observer.disconnect();
    };
    look();
    return () => {
      stop();
      visit?.abort();
    };
  }, [photo]);

  useEffect(() => () => URL.revokeObjectURL(address), [address]);

  return (
    <img
      ref={tile}
      src={address}
      alt=""
      className={css.thumbnail}
      onError={() => setAddress(failure)}
    />
  );
}
