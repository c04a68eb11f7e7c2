import { useState } from 'react';
import type { ImageModel } from '@/model/common/image_model';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { LongList } from '@/widgets/controls/long_list';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { Thumbnail } from '@/widgets/photos/thumbnail';
import css from './album_page.module.css';
import { AppPhotographState, daysOf } from './album_page_state';

/** The photos that the user has taken with the watermark camera, to look at or to choose from. */
export default function AppPhotograph() {
  const state = useScreenState(AppPhotographState);
  const marks = state.isSelect || state.isEditing;
  return (
    <main className="page">
      <WYXAppBarWidget
        title="水印照片"
        backgroundImage={false}
        action={
          <WYXTextButton
            text={state.action}
            textStyle={WYXStyles.s16_cFF333333}
            onPressed={state.onRightClick}
          />
        }
      />
      <div className={css.days}>
        {state.isLoaded && state.photos.length === 0 && (
          <ProductSearchNoContentPage message="暂无数据" />
        )}
        <LongList rows={state.photos}>
          {(near) =>
            [...daysOf(near)].map(([title, photos]) => (
              <section key={title}>
                <h2 className={classNames(css.day, WYXStyles.s16_cFF333333)}>{title}</h2>
                <ul className={css.photos}>
                  {photos.map((photo, index) => (
                    <li key={photo.fileName}>
                      <Tile
                        photo={photo}
                        label={`${title} ${index + 1}`}
                        isMarked={marks && photo.selected}
                        onPressed={() => state.onPhotoClick(photo)}
                      />
                    </li>
                  ))}
                </ul>
              </section>
            ))
          }
        </LongList>
      </div>
      <div className={css.bar} data-open={state.isEditing || undefined} inert={!state.isEditing}>
        <button type="button" aria-label="删除" onClick={state.askToDelete}>
          <img src="/images/workbench/delete.svg" alt="" />
        </button>
      </div>
    </main>
  );
}

interface TileProps {
  photo: ImageModel;
  label: string;
  isMarked: boolean;
  onPressed: () => void;
}

function Tile({ photo: { fileAbsolutePath }, label, isMarked, onPressed }: TileProps) {
  const [photo] = useState(() => ResponseMaterialDto.with({ filePath: fileAbsolutePath }));
  return (
    <button
      type="button"
      className={css.photo}
      aria-label={label}
      aria-pressed={isMarked}
      onClick={onPressed}
    >
      <Thumbnail photo={photo} />
      {isMarked && (
        <img className={css.mark} src="/images/workbench/wyx_album_selected.svg" alt="" />
      )}
    </button>
  );
}
