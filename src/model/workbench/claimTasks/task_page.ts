import { integer, JsonRecord, listOf, strict } from '../../json_record';

/** The base class of a page of registrations, adjustments or quick claims. */
export const TaskPage = <Row extends { toJson(): object }>(row: () => new () => Row) =>
  JsonRecord({
    startRow: strict(integer),
    pages: strict(integer),
    content: strict(listOf(row)).whenAbsent(() => []),
    pageSize: strict(integer),
    totalCount: strict(integer),
    pageNum: strict(integer),
  });
