/*
 * Opens the date and time pickers from a row of buttons and shows a long wheel directly on the
 * page. The helpers `wheel` and `harvo` take the settings and return the handler, so a picker is
 * opened when its button is pressed, not when `samples` is built.
 */
import { useState } from 'react';
import { Wheel } from '@/packages/datetime_wheel_picker/wheel';
import { Alert } from '@/utils/alert';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { DateType, HarvoDatePicker } from '@/widgets/pickers/date_pick';

export const title = '日期';

/**
 * Labels count from 1 while indexes count from 0, so the last index, 4999, reads 5000号地块.
 */
const fields = Array.from({ length: 5000 }, (_, i) => `${i + 1}号地块`);

/**
 * The inner function reads `new Date()` at each press, so a page left open still starts from the
 * current moment. The callback takes any number of texts and shows one per line.
 */
const wheel = (dateType: DateType, title?: string) => () =>
  CupertinoPick.showCupertinoDatePicker((...texts) => Alert(texts.join('\n')), new Date(), {
    dateType,
    title,
  });

const harvo = (mode: 'time' | 'datetime' | 'harvodatetime') => () =>
  HarvoDatePicker.showDatePicker({
    mode,
    theme: {},
    onCancel: () => {},
    onConfirm: (moment, selected) => Alert(`${moment.toLocaleString()}\n${selected}`),
  });

const samples: Record<string, () => void> = {
  筛选日期: () => CupertinoPick.pickDateFormat((date) => Alert(date.toLocaleString())),
  年月: wheel(DateType.YM),
  年月日: wheel(DateType.YMD, '保险起期'),
  日期和时间: wheel(DateType.YMD_HM, '公示起期'),
  上下午: wheel(DateType.YMD_AP_HM),
  时间: harvo('time'),
  整日和时间: harvo('datetime'),
  六轮: harvo('harvodatetime'),
};

export default function Dates() {
  // Index 2500 is the item 2501号地块, about the middle, which leaves room to turn the wheel both
  // ways.
  const [index, setIndex] = useState(2500);
  return (
    <>
      {Object.entries(samples).map(([name, show]) => (
        <WYXTextButton key={name} text={name} onPressed={show} />
      ))}
      <div style={{ height: 210, background: '#fff', fontSize: 16 }}>
        <Wheel label="地块" items={fields} index={index} onChanged={setIndex} />
      </div>
    </>
  );
}
