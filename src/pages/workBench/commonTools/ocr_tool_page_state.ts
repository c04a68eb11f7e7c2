import { IdentificationCards } from '@/model/common/identification_cards';
import { ScreenState } from '@/provider/screen_state';
import { CustomerOcrService } from '@/services/common/customer_ocr_service';
import { Alert } from '@/utils/alert';
import { fileToBase64 } from '@/utils/base64';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';

export class OcrToolPageState extends ScreenState {
  name = '';
  cardNumber = '';
  /** The photographed card, as Base64. */
  picture = '';
  result = new IdentificationCards();

  takePicture(): void {
    CupertinoPick.pickImage(async ([photo]) => {
      this.picture = await fileToBase64(photo);
      // What was read off the card before must never pass for this one's.
      this.result = new IdentificationCards();
      this.setState();
      this.result = await CustomerOcrService.queryIdentificationCards(this.picture);
    });
  }

  /** Shows what was recognised. */
  ocrSuccess(): void {
    if (!this.result.name) {
      Alert('请重新识别！');
      return;
    }
    this.name = this.result.name;
    this.cardNumber = this.result.idCardNumber ?? '';
    Alert('请注意核对自动识别出的信息是否正确！');
    this.setState();
  }
}
