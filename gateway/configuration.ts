// The switches, version numbers and regional limits that the application reads from the server.
import { type Endpoints, open } from './endpoint';

const upgradeCodes = [
  [
    'NEW_LATEST_URL_ANDROID',
    'NEW_LATEST_VERSION_ANDROID',
    'FORCE_UPDATE_VERSION_ANDROID',
    'UPDATE_CONTENT_ANDROID',
  ],
  ...['HUAWEI', 'XIAOMI', 'OPPO', 'HONOR', 'VIVO'].map((brand) => [
    `${brand}_URL_ANDROID`,
    `${brand}_VERSION_ANDROID`,
    `${brand}_FORCE_UPDATE_VERSION`,
    `${brand}_UPDATE_CONTENT`,
  ]),
];

/** From configuration code to value. No version is newer than the first one: nothing is offered. */
export const sampleConfiguration = (): Record<string, string> => ({
  PASSWORD_FLAG: '1',
  QUICK_CLAIM_FLAG: '1',
  ...Object.fromEntries(
    upgradeCodes.flatMap(([address, latest, forced, notes]) => [
      [address, '/'],
      [latest, '1.0.0'],
      [forced, '1.0.0'],
      [notes, '弱网环境下照片上传更稳定,修复已知问题'],
    ]),
  ),
});

/** Lenient, so that the map can be tried from anywhere; the length is in kilometres. */
export const sampleRegionLimit = () => ({
  limitFlag: false,
  forceCheckFlag: '15,32',
  limitLength: 5,
});

export const configurationEndpoints: Endpoints = {
  'POST /api/v1/public/config/getConfigList': open(({ body, state }) => ({
    configList: Object.entries(state.configuration).map(([configCode, configValue]) => ({
      configCode,
      configCname: configCode,
      configType: body.configType,
      valueType: 'String',
      configValue,
    })),
  })),

  'POST /api/v1/insurance/public/checkUserAndBlockRegional': ({ state }) => state.regionLimit,
};
