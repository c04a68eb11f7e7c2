// Reads resident identity cards off photographs, which the gateway also keeps.
import {
  IdentificationCards,
  IdentificationCardsReverse,
} from '@/model/common/identification_cards';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';

export class CustomerOcrService {
  /** The front side; the picture is given as Base64. */
  static async queryIdentificationCards(base64: string): Promise<IdentificationCards> {
    const picture = `data:image/jpg;base64,${base64}`;
    return IdentificationCards.fromJson(await recognise(Api.IDENTIFICATION_CARDS, picture));
  }

  /** The back side. */
  static async queryIdentificationCardsReverse(
    base64: string,
  ): Promise<IdentificationCardsReverse> {
    const picture = `data:image/png;base64,${base64}`;
    return IdentificationCardsReverse.fromJson(
      await recognise(Api.IDENTIFICATION_CARDS_RE, picture),
    );
  }
}

async function recognise(url: string, imageInBase64Format: string): Promise<object> {
  const { data } = await netUtils.post(url, {
    imageInBase64Format,
    systemOrigin: 'Ovk-App',
    businessType: 'Ovk-App-BusinessesIndividualsInfo',
  });
  if (typeof data !== 'object' || !data) throw new TypeError('The recognition has no result');
  return data;
}
