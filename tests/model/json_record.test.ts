import { expect, test } from 'vitest';
import {
  integer,
  JsonRecord,
  listOf,
  numeric,
  recordOf,
  strict,
  text,
  truth,
} from '@/model/json_record';

class Plot extends JsonRecord({ code: text, area: numeric }) {}

class Farmer extends JsonRecord({
  name: text.or('farmerName'),
  households: integer,
  insured: truth,
  mobile: strict(text),
  usercode: strict(text).as('userCode'),
  remark: text.from('title'),
  tags: listOf(strict(text)),
  plots: listOf(() => Plot).whenPresent(),
  home: recordOf(() => Plot),
}) {
  get totalArea() {
    return (this.plots ?? []).reduce((sum, plot) => sum + (plot.area ?? 0), 0);
  }
}

test('a record made without JSON holds null everywhere', () => {
  expect({ ...new Farmer() }).toEqual({
    name: null,
    households: null,
    insured: null,
    mobile: null,
    usercode: null,
    remark: null,
    tags: null,
    plots: null,
    home: null,
  });
});

test('tolerant fields take any value, other keys and nested records', () => {
  const farmer = Farmer.fromJson({
    farmerName: 12.5,
    households: '3',
    insured: 'yes',
    userCode: 'u1',
    title: true,
    tags: ['a', null],
    plots: [{ code: 7, area: '1.5' }, { area: 2 }],
    home: 'nowhere',
  });
  expect({ ...farmer }).toMatchObject({
    name: '12.5',
    households: 0,
    insured: false,
    mobile: null,
  });
  expect(farmer).toMatchObject({ usercode: 'u1', remark: 'true', tags: ['a', null], home: null });
  expect(farmer.plots?.[0]).toBeInstanceOf(Plot);
  expect(farmer.plots?.[0]?.code).toBe('7');
  expect(farmer.totalArea).toBe(3.5);
});

test('a strict field refuses another type', () => {
  expect(() => Farmer.fromJson({ mobile: 138 })).toThrow(TypeError);
});

test('writing keeps the order, writes nulls and leaves out what is optional and absent', () => {
  const farmer = Farmer.fromJson({ name: '李', title: 'x', userCode: 'u1' });
  expect(JSON.stringify(farmer)).toBe(
    '{"name":"李","households":0,"insured":false,"mobile":null,"userCode":"u1","remark":"x","tags":[],"home":null}',
  );
});
