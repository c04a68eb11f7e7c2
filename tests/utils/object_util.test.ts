import { expect, test } from 'vitest';
import { ObjectUtil } from '@/utils/object_util';

test('only null, the empty text, list and map are empty', () => {
  for (const value of [null, undefined, '', [], {}]) {
    expect(ObjectUtil.isEmpty(value), JSON.stringify(value)).toBe(true);
  }
  for (const value of [' ', 0, false, [null], { a: null }, new Date()]) {
    expect(ObjectUtil.isNotEmpty(value), JSON.stringify(value)).toBe(true);
  }
});
