import { RouterUtil } from '@/controller/router/router_util';
import { FadeRoute } from '@/controller/router/screen_route';
import type { ImageDataModel } from '@/model/common/image_data_model';
import type { ResponseMaterialDto } from '@/model/common/response_material_dto';
import type { ImgModel } from './img_model';
import { PhotoViewGalleryScreenNew } from './photo_view_gallery_screen_new';

/** Shows a photo on the whole screen; the others of all groups lie beside it. */
export function imgEnlarge(
  dataList: ImageDataModel[],
  group: ImageDataModel,
  photo: ResponseMaterialDto,
): void {
  const groups = dataList.filter(({ imageList }) => imageList?.length).map((one) => pagesOf(one));
  const current = pagesOf(group, group.imageList?.indexOf(photo));
  RouterUtil.push(
    new FadeRoute(() => <PhotoViewGalleryScreenNew groups={groups} current={current} />),
  );
}

function pagesOf({ typeName: title, imageList }: ImageDataModel, index = 0): ImgModel {
  return { tag: title, title, imgList: imageList ?? [], index };
}
