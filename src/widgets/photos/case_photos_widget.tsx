// What a screen with `CasePhotos` shows: `PhotosBody`, or its parts where other things stand between.
import type { ReactNode } from 'react';
import { useNotifier } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import type { CasePhotos } from './case_photos';
import css from './case_photos_widget.module.css';
import { ImageDataWidget } from './image_data_widget';
import { OutLineWidget } from './out_line_widget';
import { UploadWidget } from './upload_widget';

interface Props {
  photos: CasePhotos;
}

interface BodyProps extends Props {
  /** What stands above the photos and moves with them. */
  children?: ReactNode;
  /** What moving the selected photos to another type is called, where they can be moved. */
  moveText?: string;
}

/** Everything below the title of a screen. */
export function PhotosBody({ photos, children, moveText = '' }: BodyProps) {
  const { isReadOnly, archive } = photos.options;
  return (
    <>
      {!isReadOnly && archive && <PhotosUpload photos={photos} />}
      <main className={css.content}>
        {children}
        <PhotosGrid photos={photos} />
      </main>
      {!isReadOnly && <BatchBar photos={photos} moveText={moveText} />}
    </>
  );
}

/** Sends what waits on the phone; it takes up room only while something does. */
export function PhotosUpload({ photos }: Props) {
  const { status, successList, failList, totalCount } = useNotifier(photos.upload);
  return (
    <UploadWidget
      type={0}
      uploadStatus={status}
      successList={successList}
      failList={failList}
      totalCount={totalCount}
      uploadCallback={photos.send}
    />
  );
}

export const PhotosOffline = ({ photos }: Props) => (
  <OutLineWidget value={useNotifier(photos).isOffline} onChanged={photos.setOffline} />
);

/** The photos by type. */
export function PhotosGrid({ photos }: Props) {
  const { groups, hasFailed, isBatch, selectList, options } = useNotifier(photos);
  const { status } = useNotifier(photos.upload);
  if (hasFailed) {
    const message = groups.length > 0 ? '影像资料加载失败' : '影像资料类型加载失败';
    return <ProductSearchNoContentPage message={message} onRetry={photos.load} />;
  }
  return (
    <>
      {photos.isPartial && (
        <button type="button" className={css.partial} onClick={() => photos.isComplete()}>
          已上传的影像加载失败，点击重试
        </button>
      )}
      <ImageDataWidget
        dataList={groups}
        saveCallback={photos.add}
        deleteCallback={(photo) => photos.delete([photo])}
        // What another screen of the case uploads doesn't hold up photos that are sent by themselves.
        uploadStatus={photos.usesPhone ? status : undefined}
        showUploadMark={options.archive !== undefined}
        isBatch={isBatch}
        selectList={selectList}
      />
    </>
  );
}

/** Lets the user select photos, and stop doing so. */
export const BatchButton = ({ photos }: Props) => (
  <WYXTextButton
    text={useNotifier(photos).isBatch ? '取消操作' : '批量操作'}
    textStyle={WYXStyles.s14_cFF333333}
    onPressed={photos.toggleBatch}
  />
);

/** What can be done with the selected photos. */
export const BatchBar = ({ photos, moveText }: Props & { moveText: string }) => (
  <div className={classNames(css.actions, useNotifier(photos).isBatch && css.open)}>
    <div>
      <BottomBar>
        <PrimaryButton outlined text="批量删除" onPressed={photos.askToDelete} />
        <PrimaryButton text={moveText} onPressed={photos.askToMove} />
      </BottomBar>
    </div>
  </div>
);
