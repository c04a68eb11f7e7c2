import { useEffect, useState } from 'react';
import type { HomeInformationDto } from '@/model/home/home_information_dto';
import { HomeService } from '@/services/home/home_service';
import { WYXStyles } from '@/theme/wyx_styles';
import { HtmlText } from '@/widgets/controls/html_text';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './home_information_page.module.css';

/** A whole notice. */
export function HomeInformationPage({ notice }: { notice: HomeInformationDto }) {
  const [operatorName, setOperatorName] = useState('');
  useEffect(() => {
    // The notice is shown with or without its operator.
    HomeService.queryHomeInformationDetail(notice.id ?? '').then(setOperatorName, () => {});
  }, [notice]);
  return (
    <main className="page">
      <WYXAppBarWidget
        title="资讯详情"
        titleStyle={WYXStyles.s18_cFFFFFFFF_bold}
        backgroundImage={false}
        backgroundColor="#2892ff"
      />
      <article className={css.notice}>
        <h2>{notice.noticeTitle}</h2>
        <HtmlText html={notice.sendContent ?? ''} className={css.content} />
        <footer>
          <span>{operatorName}</span>
          <time>{notice.sendStartDate}</time>
        </footer>
      </article>
    </main>
  );
}
