import { DateFormat, DateUtil } from './date_util';
import { propose } from './filled_in';

/**
 * Narrows a filter to the last month up to today. Its list may stay open over midnight, so this runs
 * before each search; days of the user's own stay.
 */
export function proposeLastMonth<Filter extends object>(
  filter: Filter,
  from: keyof Filter & string,
  to: keyof Filter & string,
): Filter {
  const first = DateUtil.toDayReduceOneMonth();
  const days = {
    [from]: DateUtil.getDateStrByDateTime(first, DateFormat.YEAR_MONTH_DAY),
    [to]: DateUtil.getNowDateStr(),
  };
  for (const [day, value] of Object.entries(days))
    propose<object, object>(filter, { [day]: value });
  return filter;
}
