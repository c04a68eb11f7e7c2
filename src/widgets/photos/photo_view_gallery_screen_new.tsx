// All photos of a screen, one beside the other. The browser moves them, so they follow the finger
// whatever the page is busy with.
import { useLayoutEffect, useRef, useState } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import type { ImgModel } from './img_model';
import { PhotoView } from './photo_view';
import css from './photo_view_gallery_screen_new.module.css';
import { savePhoto } from './save_photo';

interface Props {
  groups: ImgModel[];
  /** The title of a group and the photo in it that the gallery opens on. */
  current: ImgModel;
}

/** Opened in a `FadeRoute`. */
export function PhotoViewGalleryScreenNew({ groups, current }: Props) {
  const pager = useRef<HTMLUListElement>(null);
  const [pages] = useState(() => pagesOf(groups));
  const [index, setIndex] = useState(() => Math.max(0, startPage(groups, current)));
  const page = pages[index];

  // biome-ignore lint/correctness/useExhaustiveDependencies: from then on the finger decides
  useLayoutEffect(() => {
    pager.current!.scrollLeft = (index + bounce) * pager.current!.clientWidth;
  }, []);

  const onScroll = () => {
    const { scrollLeft, clientWidth } = pager.current!;
    const passing = Math.round(scrollLeft / clientWidth - bounce);
    if (pages[passing]) setIndex(passing);
  };

  return (
    <div className={css.gallery}>
      <ul ref={pager} className={css.pager} onScroll={onScroll}>
        {pages.map(({ key, photo, caption }, i) => (
          <li key={key} className={css.page}>
            {Math.abs(i - index) <= 1 && <PhotoView photo={photo} label={caption} />}
          </li>
        ))}
      </ul>
      <h1 className={css.caption} aria-live="polite">
        {page?.caption}
      </h1>
      <button
        type="button"
        className={css.close}
        aria-label="关闭"
        onClick={() => RouterUtil.pop()}
      >
        <img src="/images/common/deleteImage.svg" alt="" />
      </button>
      <button type="button" className={css.save} onClick={() => page && savePhoto(page.photo)}>
        保存图片
      </button>
    </div>
  );
}

/** How much room lies beyond the first and the last photo, as a part of a page. */
const bounce = 0.25;

const pagesOf = (groups: ImgModel[]) =>
  groups.flatMap(({ tag, imgList }, group) =>
    imgList.map((photo, i) => ({
      key: `${group}/${i}`,
      photo,
      caption: `${tag} ${i + 1}/${imgList.length}`,
    })),
  );

function startPage(groups: ImgModel[], { title, index }: ImgModel): number {
  const group = groups.findIndex((other) => other.title === title);
  return group < 0 ? 0 : pagesOf(groups.slice(0, group)).length + index;
}
