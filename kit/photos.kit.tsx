import { RouterUtil } from '@/controller/router/router_util';
import { FadeRoute } from '@/controller/router/screen_route';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { fileToBase64 } from '@/utils/base64';
import { PdfView } from '@/widgets/base/pdf_view';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import type { ImgModel } from '@/widgets/photos/img_model';
import { PhotoViewGalleryScreenNew } from '@/widgets/photos/photo_view_gallery_screen_new';
import { writePdf } from '../tests/support/pdf';
import { drawPicture } from '../tests/support/pictures';

export const title = '照片';

const photo = (fields: Partial<ResponseMaterialDto>) =>
  Object.assign(new ResponseMaterialDto(), fields);

const draw = async (width: number, height: number) =>
  fileToBase64(await drawPicture(width, height));

async function openGallery() {
  const groups: ImgModel[] = [
    {
      tag: '验标照片',
      title: '验标照片',
      imgList: ['F202606180001', 'F202606180002', 'F000'].map((fileId) => photo({ fileId })),
      index: 0,
    },
    {
      tag: '身份证',
      title: '身份证',
      imgList: [await draw(600, 400), photo({ base64Image: await draw(900, 1600) })],
      index: 0,
    },
  ];
  RouterUtil.push(
    new FadeRoute(() => (
      <PhotoViewGalleryScreenNew groups={groups} current={{ ...groups[0]!, index: 1 }} />
    )),
  );
}

const openPdf = () =>
  PdfView(URL.createObjectURL(writePdf(['农业保险电子保单', '保险条款', '特别约定', '投保清单'])));

export default function Photos() {
  return (
    <>
      <WYXTextButton text="相册" onPressed={openGallery} />
      <WYXTextButton text="电子保单" onPressed={openPdf} />
      <WYXTextButton text="打不开的电子保单" onPressed={() => PdfView('/missing.pdf')} />
    </>
  );
}
