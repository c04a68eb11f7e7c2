import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import type { HomeInformationDto } from '@/model/home/home_information_dto';
import { HtmlText } from '@/widgets/controls/html_text';
import { RoundedNetImage } from '@/widgets/controls/rounded_net_image';
import { storeAddress } from '@/widgets/photos/photo_address';
import { HomeInformationPage } from './home_information_page';
import styles from './home_information_widget.module.css';

/** One notice in the list of news. */
export function HomeInformationWidget({ notice }: { notice: HomeInformationDto }) {
  const { noticeTitle, noticeEnclosure, sendContent } = notice;
  const open = () =>
    RouterUtil.push(new ScreenRoute('', () => <HomeInformationPage notice={notice} />));
  return (
    <button type="button" className={styles.row} onClick={open}>
      {noticeEnclosure ? (
        <RoundedNetImage url={storeAddress(noticeEnclosure)} className={styles.picture} />
      ) : (
        <img src="/images/common/placeholder.svg" alt="" className={styles.picture} />
      )}
      <span className={styles.text}>
        <span className={styles.title}>{noticeTitle}</span>
        {/* The beginning; the whole notice is a tap away. */}
        <span inert>
          <HtmlText html={sendContent ?? ''} className={styles.content} />
        </span>
      </span>
    </button>
  );
}
