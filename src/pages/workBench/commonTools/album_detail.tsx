import { useContext, useState } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import type { ImageModel } from '@/model/common/image_model';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { canShare, sharePicture } from '@/platform/album';
import { documents } from '@/platform/folders';
import { RouteContext } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { PhotoView } from '@/widgets/photos/photo_view';
import { savePhoto } from '@/widgets/photos/save_photo';
import css from './album_detail.module.css';

/** One photo of the album; closes with true when it is to be deleted. */
export function WyxAlbumDetail() {
  const {
    creatTime,
    fileName,
    fileAbsolutePath: filePath,
  } = useContext(RouteContext).map.photo as ImageModel;
  const [photo] = useState(() => ResponseMaterialDto.with({ fileName, filePath }));

  const share = async () => {
    const file = await documents.read(filePath ?? '');
    if (!file || !(await sharePicture(file))) Alert('分享失败');
  };
  const askToDelete = () =>
    ShowDialogPage.showCommonDialog('确认删除？', () => RouterUtil.pop(true));

  return (
    <main className={classNames('page', css.page)}>
      <WYXAppBarWidget title="水印照片" backgroundImage={false} />
      <div className={css.photo}>
        <PhotoView photo={photo} label="水印照片" />
        <p className={classNames(css.day, WYXStyles.s14_cFF333333)}>{creatTime}</p>
      </div>
      <div className={css.bar}>
        {canShare() && <Button icon="share" label="分享" onPressed={share} />}
        <Button icon="delete" label="删除" onPressed={askToDelete} />
        <Button icon="save_to_phone" label="保存到手机" onPressed={() => savePhoto(photo)} />
      </div>
    </main>
  );
}

interface ButtonProps {
  icon: string;
  label: string;
  onPressed: () => void;
}

const Button = ({ icon, label, onPressed }: ButtonProps) => (
  <button type="button" aria-label={label} onClick={onPressed}>
    <img src={`/images/workbench/${icon}.svg`} alt="" />
  </button>
);
