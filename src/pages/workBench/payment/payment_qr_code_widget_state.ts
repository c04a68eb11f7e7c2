import { underOverlay } from '@/controller/event/loading_event';
import { saveToAlbum } from '@/platform/album';
import { ScreenState } from '@/provider/screen_state';
import { storeAddress } from '@/services/common/file_upload_service';
import { channels, PaymentService } from '@/services/workbench/policyTasks/payment_service';
import { Alert } from '@/utils/alert';
import { oneAtATime } from '@/utils/one_at_a_time';
import { PermissionsUtil } from '@/utils/permissions_util';
import { drawImage } from './draw_image';

/** Takes the number of the proposal. */
export class PaymentQRCodeState extends ScreenState<string> {
  /** Where the picture with the code lies; the empty text while there is none. */
  url = '';
  /** The picture once it has loaded. */
  image: HTMLImageElement | null = null;
  /** Whether no answer came when a code was asked for. */
  hasFailed = false;
  private payType = channels[0]!.payType;
  private readonly run = oneAtATime();

  override initState(): void {
    this.load();
  }

  select = (channel: number): void => {
    this.payType = channels[channel]!.payType;
    this.load();
  };

  load = async (): Promise<void> => {
    const { payType } = this;
    this.url = '';
    this.image = null;
    this.hasFailed = false;
    this.setState();
    let fileId: string | null = null;
    try {
      fileId = await PaymentService.queryPaymentQrcode(this.props, payType);
    } finally {
      if (payType === this.payType) {
        this.url = fileId ? storeAddress(fileId) : '';
        this.hasFailed = fileId === null;
        this.setState();
      }
    }
  };

  loaded = (image: HTMLImageElement): void => {
    this.image = image;
    this.setState();
  };

  /** Puts the picture into the phone's album, three times as large as it is shown. */
  download(): Promise<void> {
    return this.run(async () => {
      const isAllowed = await PermissionsUtil.requestPermissions(['photos', 'storage']);
      Alert(isAllowed ? await underOverlay(() => this.save()) : '需要相册权限!');
    });
  }

  /** Gives what the user is told of it. */
  private async save(): Promise<string> {
    try {
      const picture = await drawImage(this.image!, 3);
      return (await saveToAlbum(picture, `${this.props}.png`)) ? '保存成功' : '保存失败';
    } catch {
      return '保存失败';
    }
  }
}
