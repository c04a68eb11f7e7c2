import { anything, JsonRecord, text } from '../json_record';

/** A web page that is to be shown. */
export class WebViewPage extends JsonRecord({
  title: text,
  url: text,
  shareTitle: anything,
  type: text,
  appBarFlag: anything,
  showShareFlag: text,
}) {}
