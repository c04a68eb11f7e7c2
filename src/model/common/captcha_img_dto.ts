import { JsonRecord, Kind, strict, text } from '../json_record';

/** A captcha picture, or a code that was sent to a phone. */
export class CaptchaImgDto extends JsonRecord({
  /** Handed back with the user's answer. */
  captchaId: strict(text),
  /** The picture as Base64; it arrives as a data address. */
  captchaImg: new Kind<string>((captchaImg): string => CaptchaImgDto.getBaseImage({ captchaImg })),
  captchaTime: strict(text),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {
  /** The Base64 text of a reply's picture; empty when there is none. */
  static getBaseImage({ captchaImg }: { captchaImg?: unknown }): string {
    return strict(text).read(captchaImg)?.split(',')[1] ?? '';
  }
}
