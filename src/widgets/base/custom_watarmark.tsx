import { useEffect, useState } from 'react';
import { AuthService } from '@/controller/session/auth_service';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './custom_watarmark.module.css';

const cells = Array.from({ length: 6 * 3 }, (_, index) => index);

/** Names the user who looks at personal data, so that a photograph of the screen does. */
export function UserWatermark() {
  const [text, setText] = useState('');
  useEffect(() => {
    AuthService.getUserInfo().then(({ username, usercode }) =>
      setText(`${username ?? ''}-${usercode ?? ''}`),
    );
  }, []);
  return text && <CustomWatarmark text={text} />;
}

/** A text repeated over the whole screen; taps and drags reach what lies below. */
export function CustomWatarmark({ text }: { text: string }) {
  return (
    <div className={classNames(css.grid, WYXStyles.s15_c19000000)} aria-hidden="true">
      {cells.map((cell) => (
        <span key={cell}>{text}</span>
      ))}
    </div>
  );
}
