import { CommonLabel } from '@/widgets/controls/common_label';
import type { TargetField } from './target_fields';

interface Props<R> {
  target: R;
  fields: TargetField<R>[];
}

/** What is told of one insured thing, to be read. */
export function TargetRows<R extends object>({ target, fields }: Props<R>) {
  return fields.map(({ title, key }) => (
    <CommonLabel.common_14_666 key={title} title={title} value={target[key] as string | null} />
  ));
}
