import { useState } from 'react';
import css from './avatar_pic.module.css';

interface Props {
  /** An http address or the picture itself in Base64. */
  image?: string | null;
}

/** The round picture of a user; a drawn one when there is none that can be shown. */
export function AvatarPic({ image }: Props) {
  const [broken, setBroken] = useState<string>();
  const source = image?.startsWith('http') ? image : `data:;base64,${image}`;
  return (
    <img
      className={css.avatar}
      src={image && image !== broken ? source : '/images/user/userImgeDefault.svg'}
      alt=""
      onError={() => setBroken(image ?? undefined)}
    />
  );
}
