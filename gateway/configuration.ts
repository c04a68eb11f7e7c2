// The switches and version numbers that the application reads from the server.
import { type Endpoints, open } from './endpoint';

const brands = ['HUAWEI', 'XIAOMI', 'OPPO', 'HONOR', 'VIVO'];

/** From configuration code to value. No version is newer than the first, so no upgrade is offered. */
export const sampleConfiguration = (): Record<string, string> => ({
  PASSWORD_FLAG: '1',
  QUICK_CLAIM_FLAG: '1',
  NEW_LATEST_URL_ANDROID: '/',
  NEW_LATEST_VERSION_ANDROID: '1.0.0',
  FORCE_UPDATE_VERSION_ANDROID: '1.0.0',
  UPDATE_CONTENT_ANDROID: '优化弱网环境下的照片上传,修复已知问题',
  ...Object.fromEntries(
    brands.flatMap((brand) => [
      [`${brand}_URL_ANDROID`, '/'],
      [`${brand}_VERSION_ANDROID`, '1.0.0'],
      [`${brand}_FORCE_UPDATE_VERSION`, '1.0.0'],
      [`${brand}_UPDATE_CONTENT`, '优化弱网环境下的照片上传,修复已知问题'],
    ]),
  ),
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
};
