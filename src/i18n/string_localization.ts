// The texts that exist in several languages. The application speaks Chinese on every phone.
interface DefineString {
  appName: string;
}

const DefineStringZh: DefineString = { appName: '禾穗通' };
const DefineStringEn: DefineString = { appName: 'AppTile' };

const localizedValues = { en: DefineStringEn, zh: DefineStringZh };

export class StringLocalization {
  static readonly currentLocalized = localizedValues.zh;
}
