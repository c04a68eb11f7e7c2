/** A date so many days from today. */
export function day(fromToday: number): string {
  const date = new Date();
  date.setDate(date.getDate() + fromToday);
  const part = (value: number) => String(value).padStart(2, '0');
  return `${date.getFullYear()}-${part(date.getMonth() + 1)}-${part(date.getDate())}`;
}

/** Today and the time, to the second. */
export const now = () => `${day(0)} ${new Date().toTimeString().slice(0, 8)}`;

/** Whether a day lies in a period, either end of which may be open. */
export const isWithin = (day: string, from?: string, to?: string) =>
  (!from || day >= from) && (!to || day <= to);
