// The photos that are selected, by material type, in the very list that their screen keeps.
import { ImageDataModel } from '@/model/common/image_data_model';
import type { ResponseMaterialDto } from '@/model/common/response_material_dto';

const entryOf = (selectList: ImageDataModel[], group: ImageDataModel) =>
  selectList.find(({ typeCode }) => typeCode === group.typeCode);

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
  if (!entry) {
    const { itemResult, canEdit } = group;
    selectList.push(ImageDataModel.with({ itemResult, canEdit, imageList: [photo] }));
    return;
  }
  const photos = entry.imageList ?? [];
  entry.imageList = photos.includes(photo)
    ? photos.filter((other) => other !== photo)
    : [...photos, photo];
  if (entry.imageList.length === 0) selectList.splice(selectList.indexOf(entry), 1);
}
