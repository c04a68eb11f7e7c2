import { measureUnpacking } from './packages';
import { measureRecords } from './records';
import { measureSql } from './sql';

Object.assign(window, { measureRecords, measureSql, measureUnpacking });
