import { JsonRecord, text } from '../json_record';

/** One notice of the insurer. */
export class HomeInformationDto extends JsonRecord({
  id: text,
  noticeTitle: text,
  sendStartDate: text,
  /** A piece of HTML. */
  sendContent: text,
  sendDestination: text,
  /** "1" once it is published. */
  sendStatus: text,
  operateStatus: text,
  sendEndDate: text,
  /** The id of its picture in the file store. */
  noticeEnclosure: text,
  noticeUrl: text,
  createTime: text,
}) {}
