import { integer, JsonRecord, number, text } from '../../../json_record';

/** What only agricultural proposals have. */
export class PrpTmainagri extends JsonRecord({
  flag: text,
  forestry: text,
  insurearea: number,
  observeenddate: text,
  observeendhour: integer,
  observeperiod: integer,
  observestartdate: text,
  observestarthour: integer,
  proposalno: text,
  raisedate: text,
  raisesite: text,
  remark: text,
  riskcode: text,
  selfpremium: number,
  valuerate: number,
  /** The insured households are made public between these two. */
  publicityendtime: text,
  publicitystarttime: text,
  linkedProposalNo: text,
  plotType: text,
  plotTypeName: text,
}) {
  /** The name of `forestry`, for the screens only. */
  forestryname: string | null = null;
}
