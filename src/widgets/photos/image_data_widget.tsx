// The photos of a screen, by material type. The screen keeps them; here they are shown, enlarged and
// selected, and what the user wants to add or delete is reported.
import { useReducer } from 'react';
import type { ImageDataModel } from '@/model/common/image_data_model';
import type { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import { addPhotos, type DataModel } from './added_photos';
import css from './image_data_widget.module.css';
import { imgEnlarge } from './img_enlarge';
import { PhotoPlace } from './photo_place';
import { isSelected, toggle } from './selected_photos';
import { Thumbnail } from './thumbnail';
import { UploadStatus } from './upload_status';

/** Enough to fill the screen. */
const firstCount = 24;

interface Props {
  dataList: ImageDataModel[];
  saveCallback?: (photos: DataModel[]) => void;
  /** Runs when the user has confirmed. */
  deleteCallback?: (photo: ResponseMaterialDto) => void;
  /** While photos are uploaded, none can be added or deleted. */
  uploadStatus?: UploadStatus;
  /** Marks the photos that are not in the file store yet. */
  showUploadMark?: boolean;
  /** A tap selects a photo rather than enlarging it. */
  isBatch?: boolean;
  /** The selected photos by material type; the taps change this very list. */
  selectList?: ImageDataModel[];
}

export function ImageDataWidget(props: Props) {
  return (
    <div className={css.groups}>
      {props.dataList.map((group, i) => {
        if (props.isBatch && !(group.canEdit && group.imageList?.length)) return null;
        // biome-ignore lint/suspicious/noArrayIndexKey: groups have nothing else of their own
        return <Group key={i} group={group} {...props} />;
      })}
    </div>
  );
}

function Group({
  group,
  dataList,
  saveCallback,
  deleteCallback,
  uploadStatus,
  showUploadMark,
  isBatch,
  selectList = [],
}: Props & { group: ImageDataModel }) {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const name = group.typeName;
  const photos = group.imageList ?? [];

  const unlessUploading = (action: () => void) => () =>
    uploadStatus === UploadStatus.running ? Alert('正在上传图片中，请稍后操作！') : action();

  const select = (photo: ResponseMaterialDto) => {
    toggle(selectList, group, photo);
    redraw();
  };

  return (
    <section className={css.group}>
      <ImageTitleWidget icon="/images/workbench/image_data_icon.svg" title={name} isGradient />
      <ul className={css.photos}>
        {photos.map((photo, i) => {
          const label = `${name} ${i + 1}/${photos.length}`;
          const isOfMap = photo.fileName?.includes('GIS');
          if (isBatch && isOfMap) return null;
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: the old picture stays until the next has come
            <PhotoPlace key={i} isFirst={i < firstCount}>
              <button
                type="button"
                className={css.photo}
                aria-label={label}
                aria-pressed={isBatch ? isSelected(selectList, group, photo) : undefined}
                onClick={() => (isBatch ? select(photo) : imgEnlarge(dataList, group, photo))}
              >
                <Thumbnail photo={photo} />
              </button>
              {group.canEdit && !isBatch && !isOfMap && (
                <button
                  type="button"
                  aria-label={`删除 ${label}`}
                  className={css.delete}
                  onClick={unlessUploading(() =>
                    ShowDialogPage.showCommonDialog('是否删除图片？', () =>
                      deleteCallback?.(photo),
                    ),
                  )}
                >
                  <img src="/images/common/imageDelete.svg" alt="" />
                </button>
              )}
              {showUploadMark && !photo.fileId && <p className={WYXStyles.s14_cFF333333}>待上传</p>}
            </PhotoPlace>
          );
        })}
        {group.canEdit && !isBatch && (
          <li>
            <button
              type="button"
              className={css.add}
              aria-label={`添加 ${name}`}
              onClick={unlessUploading(() => addPhotos(group, (added) => saveCallback?.(added)))}
            >
              <img src="/images/workbench/camera_icon.svg" alt="" />
            </button>
          </li>
        )}
      </ul>
    </section>
  );
}
