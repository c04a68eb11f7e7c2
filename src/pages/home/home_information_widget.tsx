import { useState } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import type { HomeInformationDto } from '@/model/home/home_information_dto';
import { storeAddress } from '@/services/common/file_upload_service';
import { HomeInformationPage } from './home_information_page';
import css from './home_information_widget.module.css';

/** More than the row shows, on tablets too; a screen reader needn't read the rest. */
const beginning = 120;

/** The first words of a piece of HTML. A document apart from the page neither loads nor runs what is in it. */
function textOf(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  for (const code of body.querySelectorAll('style, script')) code.remove();
  return body.textContent.trim().slice(0, beginning);
}

/** One notice in the list of news, with the beginning of its text. */
export function HomeInformationWidget({ notice }: { notice: HomeInformationDto }) {
  const { noticeTitle, noticeEnclosure, sendContent } = notice;
  /** Whose picture didn't come; a refreshed notice asks for it again. */
  const [broken, setBroken] = useState<HomeInformationDto>();
  const hasPicture = noticeEnclosure && notice !== broken;
  const open = () =>
    RouterUtil.push(new ScreenRoute('', () => <HomeInformationPage notice={notice} />));
  return (
    <button type="button" className={css.row} onClick={open}>
      <img
        src={hasPicture ? storeAddress(noticeEnclosure) : '/images/common/placeholder.svg'}
        alt=""
        className={css.picture}
        onError={() => setBroken(notice)}
      />
      <span className={css.text}>
        <span className={css.title}>{noticeTitle}</span>
        <span className={css.content}>{textOf(sendContent ?? '')}</span>
      </span>
    </button>
  );
}
