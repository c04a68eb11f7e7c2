// The photos that are selected, by material type, in the very list that their screen keeps.
import { ImageDataModel } from '@/model/common/image_data_model';
import type { ResponseMaterialDto } from '@/model/common/response_material_dto';

const codeOf = ({ itemResult }: ImageDataModel) => itemResult?.codeCode ?? null;

const entryOf = (selectList: ImageDataModel[], group: ImageDataModel) =>
  selectList.find((entry) => codeOf(entry) === codeOf(group));

export const isSelected = (
  selectList: ImageDataModel[],
  group: ImageDataModel,
  photo: ResponseMaterialDto,
) => entryOf(selectList, group)?.imageList?.includes(photo) ?? false;

export function toggle(
  selectList: ImageDataModel[],
  group: ImageDataModel,
  photo: ResponseMaterialDto,
): void {
  const entry = entryOf(selectList, group);
  const photos = entry?.imageList ?? [];
  if (!entry) {
    const { itemResult, canEdit } = group;
    selectList.push(
      Object.assign(new ImageDataModel(), { itemResult, canEdit, imageList: [photo] }),
    );
  } else if (!photos.includes(photo)) {
    entry.imageList = [...photos, photo];
  } else if (photos.length > 1) {
    photos.splice(photos.indexOf(photo), 1);
  } else {
    selectList.splice(selectList.indexOf(entry), 1);
  }
}
