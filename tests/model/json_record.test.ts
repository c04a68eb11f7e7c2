import { expect, test } from 'vitest';
import {
  anything,
  firstOf,
  fixed,
  integer,
  JsonRecord,
  listOf,
  number,
  recordOf,
  strict,
  text,
  truth,
  typedNumber,
} from '@/model/json_record';

class Plot extends JsonRecord({ code: text, area: number }) {}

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

class Counted extends JsonRecord({ cows: strict(integer) }) {}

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

test('a record picks its fields from an object that has more, and none may be missing', () => {
  const plot = { code: 'A1', area: 2, owner: '朱立军' };
  expect({ ...Plot.pickFrom(plot) }).toEqual({ code: 'A1', area: 2 });
  // @ts-expect-error: the area would get lost
  Plot.pickFrom({ code: 'A1' });
  // @ts-expect-error: so would the owner
  Plot.with(plot);
});

test('tolerant fields take any value, other keys and nested records', () => {
  const farmer = Farmer.fromJson({
    farmerName: 12.5,
    households: '3.5',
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

test.each([
  [
    { name: 12.5, mobile: 138, userCode: true },
    { name: '12.5', mobile: '138', usercode: 'true' },
  ],
  [
    { households: '3', home: { area: ' 1,200.50 ' } },
    { households: 3, home: { area: 1200.5 } },
  ],
])('%j is read as what it means', (json, expected) => {
  expect(Farmer.fromJson(json)).toMatchObject(expected);
});

test('a strict field refuses what means nothing of its type, and an empty text is no number', () => {
  expect(() => Farmer.fromJson({ mobile: ['138'] })).toThrow(TypeError);
  expect(() => Counted.fromJson({ cows: '三头' })).toThrow(TypeError);
  expect(() => Counted.fromJson({ cows: 1.5 })).toThrow(TypeError);
  expect(Counted.fromJson({ cows: '' }).cows).toBeNull();
});

test('writing keeps the order, writes nulls and leaves out what is optional and absent', () => {
  const farmer = Farmer.fromJson({ name: '李', title: 'x', userCode: 'u1' });
  expect(JSON.stringify(farmer)).toBe(
    '{"name":"李","households":0,"insured":false,"mobile":null,"userCode":"u1","remark":"x","tags":[],"home":null}',
  );
});

class Page extends JsonRecord({
  pageNo: integer.whenAbsent(1),
  pageSize: fixed(10),
  riskName: text.orIfEmpty('riskname'),
  county: text.or('countyName'),
  total: integer.readOnly(),
  rows: strict(listOf(() => Plot)).whenAbsent(() => [Plot.with({ code: 'first' })]),
  extra: anything,
}) {}

test('absent keys have values of their own, and every record its own', () => {
  const page = Page.fromJson({});
  expect(page).toMatchObject({ pageNo: 1, pageSize: null, extra: null, rows: [{ code: 'first' }] });
  expect(page.rows).not.toBe(Page.fromJson(null).rows);
  expect(Page.fromJson({ rows: '' }).rows).toEqual(page.rows);
});

test('a second key stands in for an absent one, and where the table says so for an empty one', () => {
  const names = { riskName: '', riskname: '水稻', county: '', countyName: '丰收县' };
  expect(Page.fromJson(names)).toMatchObject({ riskName: '水稻', county: '' });
  expect(Page.fromJson({ ...names, riskName: '小麦' }).riskName).toBe('小麦');
});

test('some keys are only read, some always written, and some pass through unchanged', () => {
  const page = Page.fromJson({ total: 3, extra: { a: ['1'] } });
  expect(page.total).toBe(3);
  expect(page.toJson()).toEqual({
    pageNo: 1,
    pageSize: 10,
    riskName: '',
    county: '',
    rows: [{ code: 'first', area: null }],
    extra: { a: ['1'] },
  });
  expect(JSON.stringify(page.toJsonOf(['county', 'pageSize']))).toBe('{"county":"","pageSize":10}');
});

test('the same fields are read from a reply with other keys', () => {
  const reply = { householdName: '李', mobile: '138', households: 2 };
  const farmer = Farmer.fromJsonWith(reply, { name: 'householdName', mobile: 'mobile' });
  expect(farmer).toMatchObject({ name: '李', mobile: '138', households: null });
});

class Person extends JsonRecord({
  riskLevel: text.whenEmpty('4'),
  fee: typedNumber(null),
  subsidy: typedNumber(0),
  home: strict(firstOf(() => Plot)),
  plots: strict(listOf(() => Plot)),
}) {}

test('an empty text gives a value of its own where the table says so', () => {
  const levels = [{}, { riskLevel: '' }, { riskLevel: 2 }].map((json) => Person.fromJson(json));
  expect(levels.map(({ riskLevel }) => riskLevel)).toEqual(['4', '4', '2']);
});

test('typed numbers are texts in the record and numbers in the JSON', () => {
  const written = (typed: string | null) => {
    const { fee, subsidy } = Person.with({ fee: typed, subsidy: typed }).toJson();
    return [fee, subsidy];
  };
  expect(Person.fromJson({ fee: 12.5, subsidy: '30' })).toMatchObject({
    fee: '12.5',
    subsidy: '30',
  });
  expect(written(' 12.50 ')).toEqual([12.5, 12.5]);
  expect(written(null)).toEqual([0, 0]);
  expect(written('')).toEqual([null, 0]);
});

test('one record may come in a list, and strict records are never anything else', () => {
  const homes = [{ code: 'a' }, [{ code: 'a' }, { code: 'b' }], [], null, ''];
  expect(homes.map((home) => Person.fromJson({ home }).home?.code)).toEqual([
    'a',
    'a',
    '',
    undefined,
    undefined,
  ]);
  for (const json of [{ home: 'a' }, { home: ['a'] }, { plots: {} }, { plots: ['a'] }]) {
    expect(() => Person.fromJson(json)).toThrow(TypeError);
  }
});
