import { expect, onTestFinished, test } from 'vitest';
import { type WYXStyle, WYXStyles } from '@/theme/wyx_styles';
import { fitScale } from '@/utils/num_ext';

function look(style: WYXStyle, parent = document.body) {
  const element = parent.appendChild(document.createElement('span'));
  element.className = WYXStyles[style];
  const { fontSize, color, fontWeight, lineHeight } = getComputedStyle(element);
  return [fontSize, color, fontWeight, lineHeight];
}

test('a name says size, colour, weight and line height', () => {
  const expected: [WYXStyle, string, string, string, string][] = [
    ['s14_cFF666666', '14px', 'rgb(102, 102, 102)', '400', '19.6px'],
    ['s12_cD8000000_se', '12px', 'rgba(0, 0, 0, 0.847)', '600', '16.8px'],
    ['s14_cFF333333_medium_h18', '14px', 'rgb(51, 51, 51)', '500', '25.2px'],
    ['s14_cFF666666_h', '14px', 'rgb(102, 102, 102)', '400', '28px'],
    ['s22_cFF31D493_heavy', '22px', 'rgb(49, 212, 147)', '700', '30.8px'],
    // The ones that break the rule.
    ['s12_4cffffff', '12px', 'rgba(255, 255, 255, 0.298)', '400', '16.8px'],
    ['s12_cFF31D493_medium', '12px', 'rgb(49, 212, 147)', '600', '16.8px'],
    ['s13_cFFFFFFFF', '14px', 'rgb(255, 255, 255)', '400', '19.6px'],
    ['s18_primaryColor', '18px', 'rgb(49, 212, 147)', '400', '25.2px'],
  ];
  for (const [style, ...values] of expected) expect(look(style), style).toEqual(values);
});

test('a style leaves the weight to what surrounds it, but for the one that sets it', () => {
  const bold = document.body.appendChild(document.createElement('b'));
  expect(look('s14_cFF333333', bold)[2]).toBe('700');
  expect(look('s15_c19000000', bold)[2]).toBe('400');
});

test("a style wins over plain elements, and a component's own class over the style", () => {
  const button = document.body.appendChild(document.createElement('button'));
  button.className = WYXStyles.s16_cFFFFFFFF;
  expect(getComputedStyle(button).fontSize).toBe('16px');

  const own = document.head.appendChild(document.createElement('style'));
  own.textContent = '.own { font-size: 20px }';
  button.classList.add('own');
  expect(getComputedStyle(button).fontSize).toBe('20px');
});

test('sizes double for good once the shorter side exceeds 600', () => {
  onTestFinished(() => {
    delete document.documentElement.dataset.tablet;
  });
  const stripe = () => getComputedStyle(document.documentElement).getPropertyValue('--stripe');
  fitScale(1024, 600);
  expect(look('s14_cFF666666')[0]).toBe('14px');
  expect(stripe()).toBe('#fff');
  fitScale(601, 1024);
  fitScale(360, 640);
  expect(look('s14_cFF666666')).toEqual(['28px', 'rgb(102, 102, 102)', '400', '39.2px']);
  expect(look('s14_cFF333333_medium_h18')[3]).toBe('100.8px');
  expect(stripe()).toBe('#f5fef9');
});
