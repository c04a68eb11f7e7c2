import { useState } from 'react';
import css from './avatar_pic.module.css';
import { RoundedNetImage } from './rounded_net_image';

interface Props {
  /** An http address or the picture itself in Base64. */
  image?: string | null;
}

/** The round picture of a user; a drawn one when there is none that can be shown. */
export function AvatarPic({ image }: Props) {
  const [broken, setBroken] = useState<string>();
  if (image?.startsWith('http')) return <RoundedNetImage url={image} className={css.avatar} />;
  return (
    <img
      className={css.avatar}
      src={image && image !== broken ? `data:;base64,${image}` : '/images/user/userImgeDefault.svg'}
      alt=""
      onError={() => setBroken(image ?? undefined)}
    />
  );
}
