import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { useNotifier } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import css from './plot_section.module.css';
import type { PlotsAndPhotos } from './plots_and_photos';

interface Props {
  collected: PlotsAndPhotos;
  record: TemporarySaveReq;
}

/** How many plots an offline proposal has, and the way to the map where they are drawn. */
export function PlotSection({ collected, record }: Props) {
  const { plotCount } = useNotifier(collected);
  return (
    <section className={css.plots}>
      <ImageTitleWidget
        title="地块信息"
        rightWidget={
          <WYXTextButton
            text={plotCount === 0 ? '绘制地块' : '查看地块'}
            textStyle={WYXStyles.s14_cFF31D493}
            onPressed={() => collected.openMap(record)}
          />
        }
      />
      {plotCount === 0 ? (
        <p className={css.none}>
          <img src="/images/workbench/no_map.svg" alt="" />
          暂无地块信息
        </p>
      ) : (
        <p className={css.count}>已绘制地块数量：{plotCount}</p>
      )}
    </section>
  );
}
