import { expect, test, vi } from 'vitest';
import { parseNumber } from '@/utils/json_analytic';
import { NumUtil } from '@/utils/num_util';
import { RegexUtil } from '@/utils/regex_util';
import { StringExt } from '@/utils/string_ext';
import { TextUtil } from '@/utils/text_util';
import { compareVersion } from '@/utils/version';

test('the age changes on the birthday, on 1 March for a leap day', () => {
  const expected = [
    ['2024-05-16', '110101199005170011', '33'],
    ['2024-05-17', '110101199005170011', '34'],
    ['2023-02-28', '110101200002290011', '22'],
    ['2023-03-01', '110101200002290011', '23'],
    ['2024-05-17', '110101yyyymmdd0011', '54'],
    ['2024-05-17', '110101900517001', null],
  ] as const;
  for (const [today, number, age] of expected) {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${today}T00:00`) });
    expect(TextUtil.getAgeFromIdentifynumber(number), `${number} on ${today}`).toBe(age);
  }
});

test('the sex stands in another place of older identity numbers', () => {
  const expected = {
    '11010119900517001X': '男',
    '110101199005170028': '女',
    '110101900517001': '男',
    '1101011990051700x8': null,
    '11010119900517': null,
  };
  for (const [number, sex] of Object.entries(expected)) {
    expect(TextUtil.getSexFromIdentifynumber(number), number).toBe(sex);
  }
});

test('a password has 8 to 26 characters of three kinds', () => {
  const legal = ['abcdEF12', 'abcd123_', '密码abcd123', `aB1${'x'.repeat(23)}`];
  const illegal = ['', 'abcdefgh', 'abcdEFGH', 'aB1_xyz', `aB1_${'x'.repeat(23)}`];
  for (const text of legal) expect(RegexUtil.isLegalPassword(text), text).toBe(true);
  for (const text of illegal) expect(RegexUtil.isLegalPassword(text), text).toBe(false);
});

test('a mobile number is a 1 and ten digits; one Chinese character makes a text Chinese', () => {
  expect(RegexUtil.isMobileSimple('13800138000')).toBe(true);
  for (const text of ['', '1380013800', '138001380000', '23800138000']) {
    expect(RegexUtil.isMobileSimple(text), text).toBe(false);
  }
  expect(['李', '〇', 'a李', 'a', ''].map(RegexUtil.isZh)).toEqual([
    true,
    true,
    true,
    false,
    false,
  ]);
});

test('names and identity numbers are masked', () => {
  const names = { 李: '李', 李明: '*明', 欧阳明月: '欧**月', 𠮷𠮷𠮷: '𠮷*𠮷', '': '' };
  for (const [name, masked] of Object.entries(names)) {
    expect(StringExt.nameForDesensitization(name)).toBe(masked);
  }
  const numbers = {
    '110101199005170011': '110******0011',
    1234567: '123******4567',
    123456: '123456',
  };
  for (const [number, masked] of Object.entries(numbers)) {
    expect(StringExt.certificateNumberForDesensitization(number)).toBe(masked);
  }
});

test('white space goes, decimals keep 7 digits', () => {
  expect(StringExt.stringTrim(' 水 稻\n\tA 1 号 \r\n')).toBe('水稻A1号');
  expect(StringExt.stringTrim(null)).toBe('');
  const decimals = { '116.12345678': '116.1234567', '116.1234567': '116.1234567', 116: '116' };
  for (const [text, cut] of Object.entries(decimals)) expect(StringExt.getDecimal(text)).toBe(cut);
});

test('differences are exact', () => {
  expect(NumUtil.subtractDec(0.3, 0.1).toString()).toBe('0.2');
  expect(NumUtil.subtractDecStr('1e30', '0.0000000001').toFixed()).toBe(
    '999999999999999999999999999999.9999999999',
  );
  expect(() => NumUtil.subtractDecStr('1', 'abc')).toThrow();
});

test('versions compare part by part as numbers', () => {
  const expected = [
    ['1.0.9', '1.0.10', -1],
    ['2.10', '2.9', 1],
    ['2.1', '2.1', 0],
    ['3', '1.5', 2],
    ['1.2.0', '1.2', 1],
    ['1.2', '1.02', 0],
    [null, '1', -1],
  ] as const;
  for (const [a, b, result] of expected) expect(compareVersion(a, b), `${a} ${b}`).toBe(result);
  expect(() => compareVersion('1.x', '1.0')).toThrow();
});

test.for([
  ['1,200', 1200],
  ['1 200.5', 1200.5],
  ['1，234，567', 1234567],
  ['１２．５', 12.5],
  [' 3. ', 3],
  ['1,2', null],
  ['12 5', null],
  ['12亩', null],
  ['', null],
] as const)('"%s" reads as %s', ([text, number]) => {
  expect(parseNumber(text)).toBe(number);
});
