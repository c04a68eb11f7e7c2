import type { ResponseMaterialDto } from '@/model/common/response_material_dto';

/** A photo record, or the picture itself in Base64. */
export type Photo = ResponseMaterialDto | string;

/** A group of the gallery: the photos of one material type. */
export interface ImgModel {
  /** Stands over its photos. */
  tag: string;
  title: string;
  imgList: Photo[];
  /** The photo to open on. */
  index: number;
}
