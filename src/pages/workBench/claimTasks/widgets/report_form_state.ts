import { ScreenState } from '@/provider/screen_state';
import type { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { RecordFields, type TextKey, unsigned } from '@/widgets/pickers/record_fields';
import type { ReportFormProps } from './report_form';
import type { ReportValues } from './report_text';

type Text = TextKey<ReportValues>;

/** A value that the record holds as a code and, under the same key with "Name", in words. */
type Coded = { [Key in Text]: `${Key}Name` extends Text ? Key : never }[Text];

export class ReportFormState extends ScreenState<ReportFormProps> {
  private readonly fields = new RecordFields<ReportValues>(
    () => this.props.values,
    () => this.setState(),
  );

  text = (key: Text) => ({ ...this.fields.text(key), canEdit: this.props.canEdit });

  count = (key: Text) => {
    const field = this.text(key);
    const onChanged = (text: string) => field.onChanged(unsigned(text));
    return { ...field, inputMode: 'numeric' as const, onChanged };
  };

  choice = (key: Coded, type: DataDictionaryType) => {
    const { canEdit, riskcode } = this.props;
    const options = { riskCode: riskcode ?? '' };
    return { ...this.fields.choice(key, `${key}Name`, type, options), canEdit };
  };
}
