// The insurer's customer master: the farmers who have been insured before. What it is asked and what
// it answers are encrypted.
import { ecb } from '@noble/ciphers/aes.js';
import { decodeBase64, encodeBase64 } from '../src/utils/base64';
import { type Endpoints, pageOf, refuse } from './endpoint';
import { addressOf, type Farmer, unitNatureOf } from './farmers';

/** Who stands for a unit, by its certificate; without one a large proposal asks for it. */
const controllers: Record<string, object> = {
  '91320832MA20F5QX8B': {
    linkManName: '唐国梁',
    linkManType: '3',
    linkManIdentifyType: '01',
    linkManIdentifyNumber: '320832197308263394',
    linkManIdentifyValidDate: dayOf('2037-09-14'),
    linkManMobile: '13821547280',
  },
};

/** A day as milliseconds: noon in China, which is the same day around most of the world. */
function dayOf(text = '') {
  const day = Date.parse(`${text}T12:00:00+08:00`);
  return Number.isNaN(day) ? null : day;
}

function customerOf(farmer: Farmer) {
  const { customerCode, totalPremium, customerBasicInfoDto: base } = farmer;
  const isUnit = base.customerType === '2';
  const number = base.identifyNumber ?? '';
  const born = `${number.slice(6, 10)}-${number.slice(10, 12)}-${number.slice(12, 14)}`;
  const area = (level: number) => base[`administration${level}`]?.slice(0, 6);
  return {
    customerMainReqDto: {
      customerId: customerCode,
      customerTypeCode: base.customerType,
      customerCName: base.customerName,
      certificateType: base.identifyType,
      certificateNumber: number,
      certificateValidDate: dayOf(base.identifyValidperiod ?? ''),
      nationality: base.nationality,
      customerRiskLevelCode: '4',
      bankCard: farmer.customerBankInfoDto?.accountNum,
      bankName: farmer.customerBankInfoDto?.openBank,
    },
    ...(isUnit
      ? {
          customerUnitPropReqDto: {
            businessLicene: number,
            linkManName: base.linkName,
            linkManAddress: base.linkAddress,
            linkManMobile: base.linkPhoneNum,
            unitNature: unitNatureOf(base.customerName),
          },
          customerUnitLinkmanReqDto: controllers[number] && [controllers[number]],
        }
      : {
          customerIdvReqDto: {
            birthDate: dayOf(born),
            sexCode: base.sex,
            occupationCode: base.occupation,
          },
        }),
    customerAddressReqDto: [
      {
        provinceCode: area(1),
        cityCode: area(2),
        areaCode: area(3),
        address: addressOf(farmer),
        fullAddress: addressOf(farmer),
        addressNature: isUnit ? '0' : '1',
        postCode: base.postalCode,
      },
    ],
    customerMobileReqDto: [
      { linkType: '1', mobile: base.phoneNumber },
      { linkType: '3', mobile: base.email },
    ],
    totalPremium,
  };
}

export const customerMasterEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/prptmain/queryCustomersInfo': ({ body, state }) => {
    const cipher = () => ecb(new TextEncoder().encode(state.aesKey));
    let query: Record<string, string>;
    try {
      const clear = cipher().decrypt(decodeBase64(body.data));
      query = JSON.parse(new TextDecoder().decode(clear));
    } catch {
      return refuse('报文解密失败');
    }
    const found = state.farmers.filter(
      ({ totalPremium, customerBasicInfoDto: base }) =>
        totalPremium > 0 &&
        (base.customerName ?? '').includes(query.customerName ?? '') &&
        (!query.identityType || base.identifyType === query.identityType) &&
        (!query.identifyNumber || base.identifyNumber === query.identifyNumber),
    );
    // Page 0 is the first one, too.
    const pageNo = Math.max(Number(query.pageNo), 1);
    const page = pageOf(found.map(customerOf), pageNo, Number(query.pageSize));
    const clear = new TextEncoder().encode(JSON.stringify(page));
    return { data: encodeBase64(cipher().encrypt(clear)) };
  },
};
