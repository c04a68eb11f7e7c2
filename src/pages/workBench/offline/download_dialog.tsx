import { useScreenState } from '@/provider/screen_state';
import { hasPackage } from '@/services/workbench/offline/package_paths';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '@/widgets/base/dialog';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import css from './download_dialog.module.css';
import { type DownloadDialogProps, DownloadDialogState } from './download_dialog_state';

/** The towns of a county, to choose those whose maps are downloaded. */
export function DownloadDialog(props: DownloadDialogProps) {
  const state = useScreenState(DownloadDialogState, props);
  const { towns, selected, hasFailed } = state;
  return (
    <>
      <h2 className={classNames(css.title, WYXStyles.s16_cFF333333_bold)}>{props.title}地图包</h2>
      <ul className={css.towns}>
        {hasFailed && (
          <ProductSearchNoContentPage message="加载失败" onRetry={state.queryDownloadList} />
        )}
        {towns.map((town) => {
          const isDownloaded = state.isDownloaded(town);
          const isSelected = selected.includes(town);
          return (
            <li key={town.pac}>
              <button
                type="button"
                className={WYXStyles.s15_cFF333333}
                aria-pressed={isDownloaded ? undefined : isSelected}
                onClick={() => state.toggle(town)}
              >
                {!isDownloaded && (
                  <img
                    src={`/images/workbench/icon_${isSelected ? 'selected' : 'unselect'}.svg`}
                    alt=""
                  />
                )}
                <span>
                  {town.name}
                  <small className={WYXStyles.s12_cFF999999}>
                    {isDownloaded && '（已下载）'}
                    {!hasPackage(town) && '（暂无地图切片）'}
                  </small>
                </span>
              </button>
            </li>
          );
        })}
      </ul>
      <PrimaryButton
        className={css.confirm}
        text={`已选: ${selected.length}, 确定下载`}
        onPressed={() => state.confirm()}
      />
    </>
  );
}

DownloadDialog.show = (countyCode: string, title: string): Promise<unknown> =>
  showDialog((close) => <DownloadDialog countyCode={countyCode} title={title} close={close} />, {
    barrierDismissible: true,
    className: css.dialog,
  });
