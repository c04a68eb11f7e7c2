// The application's text styles. Each is a class name that says its size, colour (alpha first) and
// weight, so one rule makes the whole style sheet.

// biome-ignore format: one paragraph per size
const names = [
  's10_cFF8B8B8B', 's10_cFF999999',

  's11_cFF31D493_medium', 's11_cFF69D198', 's11_cFF999999_medium', 's11_cFFFFFFFF',
  's11_cFFFFFFFF_bold',

  's12_4cffffff', 's12_cD8000000_se', 's12_cFF31D493', 's12_cFF31D493_medium', 's12_cFF333333',
  's12_cFF333333_bold', 's12_cFF666666', 's12_cFF999999', 's12_cFF999999_medium', 's12_cFFF29600',
  's12_cFFFEAC21', 's12_cFFFF6363', 's12_cFFFFFFFF',

  's13_c8A000000', 's13_cFF31D493', 's13_cFF31D493_bold', 's13_cFF333333', 's13_cFF666666',
  's13_cFF666666_medium', 's13_cFF999999', 's13_cFFFEAC21', 's13_cFFFF6363', 's13_cFFFFFFFF',

  's14_cFF31D493', 's14_cFF31D493_bold', 's14_cFF31D493_medium', 's14_cFF333333',
  's14_cFF333333_bold', 's14_cFF333333_medium', 's14_cFF333333_medium_h18',
  's14_cFF333333_semobold', 's14_cFF666666', 's14_cFF666666_h', 's14_cFF999999',
  's14_cFF999999_medium', 's14_cFFF29600', 's14_cFFFEAD26', 's14_cFFFF5353', 's14_cFFFF6363',
  's14_cFFFFFFFF', 's14_cFFFFFFFF_bold', 's14_cFFFFFFFF_medium', 's14_cFFFFFFFF_sem',

  's15_c19000000', 's15_cFF008B15', 's15_cFF222222', 's15_cFF2EC974', 's15_cFF31D493',
  's15_cFF31D493_medium', 's15_cFF333333', 's15_cFF333333_bold', 's15_cFF333333_semibold',
  's15_cFF666666_medium', 's15_cFF999999', 's15_cFFFFFFFF',

  's16_cFF000000_bold', 's16_cFF31D493', 's16_cFF31D493_w600', 's16_cFF333333',
  's16_cFF333333_bold', 's16_cFF333333_medium', 's16_cFF333333_semibold', 's16_cFF666666',
  's16_cFF999999', 's16_cFF999999_medium', 's16_cFFFFFFFF', 's16_cFFFFFFFF_bold',
  's16_cFFFFFFFF_medium', 's16_cFFFFFFFF_youshe',

  's18_cFF000000_bold', 's18_cFF333333', 's18_cFF333333_bold', 's18_cFF999999',
  's18_cFF999999_heavy', 's18_cFFFFFFFF', 's18_cFFFFFFFF_bold', 's18_primaryColor',

  's22_cFF31D493_heavy',

  's28_cFF333333_bold',
] as const;

export type WYXStyle = (typeof names)[number];

export const WYXStyles = Object.fromEntries(names.map((name) => [name, name])) as {
  readonly [Name in WYXStyle]: Name;
};

const suffixRules: Record<string, string> = {
  medium: 'font-weight: 500',
  semibold: 'font-weight: 600',
  semobold: 'font-weight: 600',
  sem: 'font-weight: 600',
  se: 'font-weight: 600',
  w600: 'font-weight: 600',
  bold: 'font-weight: 700',
  heavy: 'font-weight: 700',
  h: 'line-height: 2',
  h18: 'line-height: calc(1.8 * var(--scale))',
  youshe: 'font-family: YouShe, var(--font)',
};

/** Styles that differ from what their name says; screens rely on them as they are. */
const exceptions: { [Name in WYXStyle]?: string } = {
  s12_cFF31D493_medium: 'font-weight: 600',
  s13_cFFFFFFFF: 'font-size: calc(14px * var(--scale))',
  s15_c19000000: 'font-weight: 400; text-decoration: none',
};

function rule(name: WYXStyle): string {
  const [size, colour, ...suffixes] = name.split('_');
  const argb = colour.slice(-8);
  const rules = [
    `font-size: calc(${size.slice(1)}px * var(--scale))`,
    `color: ${colour === 'primaryColor' ? 'var(--primary)' : `#${argb.slice(2)}${argb.slice(0, 2)}`}`,
    ...suffixes.map((suffix) => suffixRules[suffix]),
    exceptions[name],
  ];
  return `.${name} { ${rules.join('; ')} }`;
}

const sheet = new CSSStyleSheet();
sheet.replaceSync(`@layer text { ${names.map(rule).join('\n')} }`);
document.adoptedStyleSheets.push(sheet);
