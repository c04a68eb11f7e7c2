import { CacheManager, imageBox } from '@/controller/cache/cache_manager';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';

/**
 * Photos of an older store, by business number, "_" and company code. Nothing adds to it any more:
 * the photo screens move what they find to the local photo table.
 */
export class ImageCacheManager {
  private static instance?: ImageCacheManager;
  private readonly box = CacheManager.open(imageBox);

  static getInstance(): ImageCacheManager {
    ImageCacheManager.instance ??= new ImageCacheManager();
    return ImageCacheManager.instance;
  }

  async getLocalImages(key: string): Promise<ResponseMaterialDto[]> {
    const photos = await this.box.get<string[]>(key, []);
    return photos.map((photo) => ResponseMaterialDto.fromJson(JSON.parse(photo)));
  }

  replaceImages(key: string, photos: ResponseMaterialDto[]): Promise<void> {
    return this.box.save(
      key,
      photos.map((photo) => JSON.stringify(photo)),
    );
  }

  deleteImages(key: string): Promise<void> {
    return this.box.delete(key);
  }
}
