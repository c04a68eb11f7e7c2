import type { ResponseMaterialDto } from '@/model/common/response_material_dto';
import type { Reading } from '@/services/api/report_failure';
import type { PhonePhoto } from '@/services/workbench/offline/phone_photos';

/**
 * How the gateway files the photos of one case. What fails in between counts as not done. Photos that
 * the user sends or deletes together are a batch, even if it is only one.
 */
export interface PhotoArchive {
  /** What the file store notes for a photo that is sent by itself, in place of "prpall". */
  busType?: string;
  /** How many of those that it has are shown at most; all unless given. */
  mostShown?: number;
  /** Runs when it has more photos, or fewer. */
  onChanged?: () => void;
  /** All that it has, in their order; null when they couldn't be had, or were refused. */
  query(reading?: Reading): Promise<ResponseMaterialDto[] | null>;
  /** Files photos that are in the file store, by their `storeId`; may complete their records. */
  register(photos: PhonePhoto[], isBatch: boolean): Promise<boolean>;
  /** Tells whether they are gone; a text says why they are not. */
  delete(photos: ResponseMaterialDto[], isBatch: boolean): Promise<boolean | string>;
  /** Puts them under another type. */
  move(photos: ResponseMaterialDto[], code: string): Promise<boolean>;
}
