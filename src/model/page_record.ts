import { integer, JsonRecord, listOf } from './json_record';

/** The base class of a page of a list, and where the list stands. */
export const PageRecord = <Row extends { toJson(): object }>(row: () => new () => Row) =>
  JsonRecord({
    content: listOf(row).whenPresent(),
    pageNum: integer,
    pageSize: integer,
    pages: integer,
    startRow: integer,
    totalCount: integer,
  });
