import { RouterUtil } from '@/controller/router/router_util';
import { FadeRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import type { ImageModel } from '@/model/common/image_model';
import { ScreenState } from '@/provider/screen_state';
import { AlbumService } from '@/services/common/album_service';
import { Alert } from '@/utils/alert';
import { DateFormat, DateUtil } from '@/utils/date_util';
import { LogUtil } from '@/utils/log_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { WyxAlbumDetail } from './album_detail';

const maxSelection = 9;

/** As many fill the screen and come at once, however many there are. */
const firstCount = 60;

export class AppPhotographState extends ScreenState {
  /** Newest first. */
  photos: ImageModel[] = [];
  isLoaded = false;
  isEditing = false;

  /** Whether the album was opened to choose photos from. */
  get isSelect(): boolean {
    return this.route.map.isSelect === true;
  }

  override initState(): void {
    this.getLocalData();
  }

  private async getLocalData(): Promise<void> {
    try {
      const { usercode } = await AuthService.getUserInfo();
      this.photos = await AlbumService.query(usercode ?? '', { count: firstCount });
      this.isLoaded = true;
      this.setState();
      // Some may be deleted meanwhile.
      const olderThan = this.photos.at(-1);
      const older = olderThan ? await AlbumService.query(usercode ?? '', { olderThan }) : [];
      this.photos = [...this.photos, ...older];
    } catch (error) {
      LogUtil.get().error(`获取本地图片失败: ${error}`);
    }
    this.isLoaded = true;
    this.setState();
  }

  get selected(): ImageModel[] {
    return this.photos.filter(({ selected }) => selected);
  }

  get action(): string {
    if (this.isSelect) return '确定';
    return this.isEditing ? '取消' : '编辑';
  }

  readonly onPhotoClick = async (photo: ImageModel) => {
    if (this.isSelect && !photo.selected && this.selected.length === maxSelection) {
      Alert(`最多选择${maxSelection}张照片`);
    } else if (this.isSelect || this.isEditing) {
      photo.selected = !photo.selected;
      this.setState();
    } else {
      const detail = new FadeRoute(WyxAlbumDetail);
      detail.map = { photo };
      if (await RouterUtil.push(detail)) await this.deleteImages([photo]);
    }
  };

  readonly onRightClick = () => {
    if (!this.isSelect) this.edit(!this.isEditing);
    else if (this.selected.length) RouterUtil.pop(this.selected);
    else Alert('请选择照片');
  };

  private edit(isEditing: boolean): void {
    this.isEditing = isEditing;
    for (const photo of this.photos) photo.selected = false;
    this.setState();
  }

  readonly askToDelete = () => {
    const { selected } = this;
    if (selected.length === 0) Alert('请选择图片');
    else ShowDialogPage.showCommonDialog('确认删除？', () => this.deleteImages(selected));
  };

  /** Only what is gone leaves the screen. */
  private async deleteImages(photos: ImageModel[]): Promise<void> {
    const deleted: ImageModel[] = [];
    for (const photo of photos) {
      try {
        await AlbumService.delete(photo);
        deleted.push(photo);
      } catch (error) {
        LogUtil.get().error(`${photo.fileName}: ${error}`);
      }
    }
    if (deleted.length < photos.length) Alert('删除失败');
    this.photos = this.photos.filter((photo) => !deleted.includes(photo));
    this.edit(false);
  }
}

/** The photos of each day under its title. */
export function daysOf(photos: ImageModel[]): Map<string, ImageModel[]> {
  const today = DateUtil.getNowDateStr(DateFormat.ZH_YEAR_MONTH_DAY);
  const days = new Map<string, ImageModel[]>();
  for (const photo of photos) {
    const title = photo.creatTime === today ? '今天' : (photo.creatTime ?? '');
    days.set(title, [...(days.get(title) ?? []), photo]);
  }
  return days;
}
