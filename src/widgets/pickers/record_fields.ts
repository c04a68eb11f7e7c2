// Ties the rows of a form to the record behind them: `{...fields.text('name')}` on a `WYXForm` or
// `CommonLabel` shows a field of the record, lets the user change it and stores the change.
import { ChipDto } from '@/model/common/chip_dto';
import type { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { Alert } from '@/utils/alert';
import { DateFormat, DateUtil } from '@/utils/date_util';
import { inPlainDigits, parseNumber } from '@/utils/json_analytic';
import { CupertinoPick, OVKCupertinoPick } from './cupertino_pick';
import { DateRangeWidget } from './date_range_widget';
import { OVKPickerDataService } from './ovk_picker_data_service';

type KeysFor<R, Value> = { [Key in keyof R]-?: Value extends R[Key] ? Key : never }[keyof R];
export type TextKey<R> = KeysFor<R, string> & string;
type PickerOptions = NonNullable<Parameters<typeof OVKPickerDataService.pickSingleData>[2]>;

/** Where a record holds an entry: as it is, or as code and name. */
export type Place<R> = (KeysFor<R, ChipDto> & string) | readonly [TextKey<R>, TextKey<R>];

interface ChoiceOptions extends Omit<PickerOptions, 'initCode'> {
  /** Runs after the choice has been stored. */
  onChosen?: (chosen: ChipDto) => void;
}

/** A typed number in plain digits, without a sign, which some keyboards offer and no field takes. */
export const unsigned = (text: string) => inPlainDigits(text).replace(/^-/, '');

/** A field to type a number in. */
export const numberField = (onChanged: (text: string) => void) => ({
  labelType: 'input' as const,
  keyboardType: 'decimal' as const,
  onChanged: (text: string) => onChanged(unsigned(text)),
});

export class RecordFields<R extends object> {
  constructor(
    /** The record as it is now: loading another one needs no new rows. */
    private readonly record: () => R,
    private readonly redraw: () => void,
  ) {}

  /** A field to type in. */
  text = (key: TextKey<R>) => ({
    labelType: 'input' as const,
    value: this.get(key) as string | null,
    onChanged: (text: string) => this.store({ [key]: text }),
    onEditingComplete: this.redraw,
  });

  /** A field for a number. An empty one is stored as `none`, one that can't be read as missing. */
  number = (
    key: KeysFor<R, number> & string,
    none: number | null = null,
    unreadable: number | null = null,
  ) => ({
    ...numberField((text) => {
      const number = parseNumber(text) ?? Number.NaN;
      const otherwise = text === '' ? none : unreadable;
      this.store({ [key]: Number.isFinite(number) ? number : otherwise });
    }),
    value: (this.get(key) as number | null)?.toString() ?? '',
    onEditingComplete: this.redraw,
  });

  /** A field for a number that the record holds as text. One that can't be read is stored as ''. */
  typedNumber = (key: TextKey<R>, onTyped = () => {}) => ({
    ...this.text(key),
    ...numberField((text) => {
      this.store({ [key]: parseNumber(text)?.toString() ?? '' });
      onTyped();
    }),
  });

  /** A day from the wheels, as "2024-03-05". */
  date = (
    key: TextKey<R>,
    options: Parameters<typeof CupertinoPick.showCupertinoDatePicker>[2] = {},
  ) => ({
    labelType: 'date' as const,
    value: this.get(key) as string | null,
    selectCallback: () =>
      CupertinoPick.showCupertinoDatePicker(
        (day) => this.change({ [key]: day }),
        DateUtil.getDateTime(this.get(key) as string | null),
        options,
      ),
  });

  /** A first and a last day, chosen together on a calendar. */
  period = (from: TextKey<R>, to: TextKey<R>, between = '-') => {
    const days = () => [from, to].map((key) => (this.get(key) as string | null) ?? '');
    return this.pick(days().join(between), (change) =>
      DateRangeWidget.show(
        ([first, last]) => change({ [from]: first, [to]: last } as Partial<R>),
        ...days(),
      ),
    );
  };

  /**
   * Rows for a first and a last day, each chosen by itself. A day that would put them out of order
   * is refused with a message, and leaves its row empty.
   */
  daysInOrder = (from: TextKey<R>, to: TextKey<R>, refusal: string) => {
    const row = (key: TextKey<R>) =>
      this.pick(this.get(key) as string | null, (change) =>
        CupertinoPick.pickDateFormat((date) => {
          const day = DateUtil.getDateStrByDateTime(date, DateFormat.YEAR_MONTH_DAY);
          const first = key === from ? day : (this.get(from) as string | null);
          const last = key === to ? day : (this.get(to) as string | null);
          const isInOrder = !first || !last || first <= last;
          if (!isInOrder) Alert(refusal);
          change({ [key]: isInOrder ? day : '' } as Partial<R>);
        }),
      );
    return [row(from), row(to)] as const;
  };

  /** An entry of a dictionary, of which the record holds the code and the name. */
  choice = (
    code: TextKey<R>,
    name: TextKey<R>,
    type: DataDictionaryType,
    options: ChoiceOptions = {},
  ) => this.entry([code, name], type, options);

  /** An entry of a dictionary that the record holds as it is. */
  chip = (
    key: KeysFor<R, ChipDto> & string,
    type: DataDictionaryType,
    options: ChoiceOptions = {},
  ) => this.entry(key, type, options);

  /** An entry of a list that is asked for at each tap; none where the user has been told why. */
  oneOf = (place: Place<R>, load: () => Promise<ChipDto[] | null | undefined>) =>
    this.pick(this.held(place)?.chipName ?? null, async (change) => {
      const entries = await load();
      if (!entries) return;
      const choose = (chosen: ChipDto) => change(this.holding(place, chosen));
      const initCode = this.held(place)?.chipCode;
      await OVKCupertinoPick.dropSingleSelect(choose, entries, { initCode });
    });

  /** Any other picker: `open` shows it and hands over what has to change in the record. */
  pick = (value: string | null, open: (change: (fields: Partial<R>) => void) => void) => ({
    labelType: 'select' as const,
    value,
    selectCallback: () => open((fields) => this.change(fields)),
  });

  /** The entry that the record holds there. */
  held(place: Place<R>): ChipDto | null {
    if (typeof place === 'string') return this.get(place) as ChipDto | null;
    const [code, name] = place.map((key) => this.get(key) as string | null);
    return ChipDto.with({ chipCode: code, chipName: name });
  }

  /** What has to change in the record for it to hold this entry there. */
  holding(place: Place<R>, chosen: ChipDto): Partial<R> {
    const fields =
      typeof place === 'string'
        ? { [place]: chosen }
        : { [place[0]]: chosen.chipCode, [place[1]]: chosen.chipName };
    return fields as Partial<R>;
  }

  private entry(
    place: Place<R>,
    type: DataDictionaryType,
    { onChosen, ...narrowing }: ChoiceOptions,
  ) {
    return this.pick(this.held(place)?.chipName ?? null, (change) => {
      const initCode = this.held(place)?.chipCode;
      const choose = (chosen: ChipDto) => {
        change(this.holding(place, chosen));
        onChosen?.(chosen);
      };
      OVKPickerDataService.pickSingleData(choose, type, { initCode, ...narrowing });
    });
  }

  private get(key: string): unknown {
    return (this.record() as Record<string, unknown>)[key];
  }

  /** Without drawing anything: the field shows what is typed. */
  private store(fields: object): void {
    Object.assign(this.record(), fields);
  }

  private change(fields: object): void {
    this.store(fields);
    this.redraw();
  }
}
