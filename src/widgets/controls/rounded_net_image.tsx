import { useEffect, useState } from 'react';
import { onReconnect } from '@/platform/application';
import { classNames } from '@/theme/class_names';
import { type Failure, type FileType, failureOf, fileType, isImageUrl } from './picture_url';
import css from './rounded_net_image.module.css';

interface Props {
  url: string;
  /** What it shows, to those who can't see it. */
  alt?: string;
  /** Size, corners and `object-fit` come with it. */
  className?: string;
  /** For an address that doesn't tell what lies there. */
  isImage?: boolean;
  onLoaded?: (image: HTMLImageElement) => void;
  /** What a broken picture is called. */
  name?: '图片' | '二维码';
}

/** The picture at an address. A card says so when there is none. */
export const RoundedNetImage = ({
  url,
  className,
  isImage = isImageUrl(url),
  ...picture
}: Props) => (
  <div className={classNames(css.box, className)}>
    {isImage ? <Picture key={url} url={url} {...picture} /> : <File type={fileType(url)} />}
  </div>
);

function Picture({ url, alt = '', onLoaded, name = '图片' }: Omit<Props, 'className' | 'isImage'>) {
  const [isLoading, setLoading] = useState(true);
  const [failure, setFailure] = useState<Failure>();

  useEffect(() => onReconnect(() => setFailure(undefined)), []);

  if (failure) {
    const isCode = name === '二维码' && failure.startsWith('图片');
    return (
      <p className={css.failure}>
        <Icon path={isCode ? codeIcon : failureIcons[failure]} />
        {isCode ? '二维码加载失败' : failure}
      </p>
    );
  }
  return (
    <>
      <img
        src={url}
        alt={alt}
        hidden={isLoading}
        onLoad={({ currentTarget }) => {
          setLoading(false);
          onLoaded?.(currentTarget);
        }}
        onError={async () => setFailure(await failureOf(url))}
      />
      {isLoading && <span className={css.loading} />}
    </>
  );
}

const File = ({ type }: { type: FileType }) => (
  <p className={css.file}>
    <Icon path={`M14 3H6v18h12V7l-4-4v4h4${fileIcons[type]}`} />
    <strong>{type.toUpperCase()}</strong>
    非图片文件
  </p>
);

const Icon = ({ path }: { path: string }) => (
  <svg viewBox="0 0 24 24" aria-hidden="true">
    <path d={path} />
  </svg>
);

/** What stands on the sheet of paper. */
const fileIcons: Record<FileType, string> = {
  pdf: 'M9 18c2-2 3-4 3-8 0 4 2 5 4 5-3 0-5 1-7 3',
  word: 'M9 11h6M9 14h6M9 17h4',
  excel: 'M9 11h6v6H9zM12 11v6M9 14h6',
  ppt: 'M9 11h6v4H9zM12 15v3',
  txt: 'M9 12h6M9 15h3',
  archive: 'M10 4h2M12 7h-2M10 10h2M10 13h2v4h-2z',
  file: '',
};

const failureIcons: Record<Failure, string> = {
  网络连接中断: 'M3 9a13 13 0 0 1 18 0M6 13a9 9 0 0 1 12 0M9 16a5 5 0 0 1 6 0M12 20h.01M4 4l16 16',
  加载超时: 'M12 3a9 9 0 1 0 .01 0M12 7v5l3 2',
  图片不存在: 'M4 12V4h16v8l-4 3-4-3-4 3zM4 16l4 3 4-3 4 3 4-3v4H4z',
  图片加载失败: 'M4 5h16v14H4zM4 17l5-5 6 6M13 15l2-2 5 5M3 3l18 18',
};

const codeIcon = 'M4 4h6v6H4zM14 4h6v6h-6zM4 14h6v6H4zM14 14h3v3M20 14v.01M14 20v.01M20 17v3h-3';
