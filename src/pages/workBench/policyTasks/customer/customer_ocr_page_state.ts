import { RouterUtil } from '@/controller/router/router_util';
import {
  IdentificationCards,
  IdentificationCardsReverse,
} from '@/model/common/identification_cards';
import { ScreenState } from '@/provider/screen_state';
import { CustomerOcrService } from '@/services/common/customer_ocr_service';
import { Alert } from '@/utils/alert';
import { fileToBase64 } from '@/utils/base64';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';

/** One side of the card: its picture, and what was read off it. */
class Side<Result extends object> {
  /** The address of the picture. */
  picture = '';
  result: Result;

  constructor(
    private readonly empty: new () => Result,
    /** What a picture is taken for: without it nothing was read. */
    private readonly wanted: keyof Result,
    private readonly recognise: (base64: string) => Promise<Result>,
    private readonly redraw: () => void,
  ) {
    this.result = new empty();
  }

  async read(photo: File): Promise<void> {
    this.forget();
    const picture = URL.createObjectURL(photo);
    this.picture = picture;
    // What was read off an earlier picture doesn't belong to this one.
    this.result = new this.empty();
    this.redraw();
    const result = await this.recognise(await fileToBase64(photo));
    if (picture !== this.picture) return;
    this.result = result;
    this.redraw();
    if (!result[this.wanted]) Alert('未识别到身份证信息，请重新拍摄');
  }

  forget(): void {
    URL.revokeObjectURL(this.picture);
    this.picture = '';
  }
}

export class CustomerOCRPageState extends ScreenState {
  readonly front = new Side(
    IdentificationCards,
    'idCardNumber',
    (base64) => CustomerOcrService.queryIdentificationCards(base64),
    () => this.setState(),
  );
  readonly back = new Side(
    IdentificationCardsReverse,
    'endDate',
    (base64) => CustomerOcrService.queryIdentificationCardsReverse(base64),
    () => this.setState(),
  );

  override dispose(): void {
    this.front.forget();
    this.back.forget();
  }

  takePhoto(side: { read: (photo: File) => Promise<void> }): void {
    CupertinoPick.pickImage(([photo]) => side.read(photo));
  }

  get isReady(): boolean {
    return Boolean(this.front.result.idCardNumber);
  }

  /** Closes with all that was read; the back's values win where both sides have a key. */
  confirm(): void {
    RouterUtil.pop({ ...this.front.result.toJson(), ...this.back.result.toJson() });
  }
}
