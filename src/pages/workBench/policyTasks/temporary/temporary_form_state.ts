// The form of a temporary record: filled in online, offline, and once more before an upload.

import { CacheType } from '@/controller/cache/cache_manager';
import { areaName } from '@/model/common/administration_model';
import { ChipDto } from '@/model/common/chip_dto';
import { QueryDictionaryReq, type Result } from '@/model/common/query_dictionary_resp';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import {
  type ProductKindBaseDto,
  subjectNames,
} from '@/model/workbench/policyTasks/product_kind_base_dto';
import { QueryProductKindByRiskCodeReq } from '@/model/workbench/policyTasks/query_product_kind';
import { TemplateCodeReqDto } from '@/model/workbench/policyTasks/risk';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { QueryProductService } from '@/services/workbench/policyTasks/query_product_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { pickInsureArea } from '@/widgets/area/pick_insure_area';
import { showLack } from '@/widgets/controls/show_lack';
import { ChooseDialog } from '@/widgets/pickers/choose_dialog';
import type { ChosenRisk } from '@/widgets/pickers/custom_dialog_view';
import { RecordFields, type TextKey } from '@/widgets/pickers/record_fields';
import { riskRows } from '@/widgets/pickers/risk_rows';

interface Options {
  /** Offline, the pickers offer what was downloaded before. */
  type: CacheType.online | CacheType.offline;
  /** Whether a chosen risk brings its first coverage along. */
  takesCoverage?: boolean;
}

type Entry = readonly [code: TextKey<TemporarySaveReq>, name: TextKey<TemporarySaveReq>];

const chooseRiskFirst = '请先选择险种！';

export class TemporaryFormState {
  private readonly fields: RecordFields<TemporarySaveReq>;

  constructor(
    readonly record: TemporarySaveReq,
    private readonly redraw: () => void,
    private readonly options: Options,
  ) {
    this.fields = new RecordFields(() => record, redraw);
  }

  get rows() {
    const { record, fields } = this;
    const { text } = fields;
    const { riskClass, risk } = riskRows(
      fields,
      ['classcode', 'classname'],
      ['riskcode', 'riskname'],
      {
        type: this.options.type,
        noRisks: '险种大类为空',
        onOtherClass: () => this.forgetRisk(),
        withRisk: (chosen) => this.factsOf(chosen),
      },
    );
    return {
      area: fields.pick(areaName(record), (change) => pickInsureArea(record, change, this.options)),
      riskClass,
      risk,
      subjects: fields.pick(subjectNames(record.subjectMatterLists), (change) =>
        this.chooseSubjects((subjectMatterLists) => change({ subjectMatterLists })),
      ),
      insuredMethod: this.entry(['policytype', 'policytypename'], async () => {
        if (record.riskcode) return this.insuredMethods();
        Alert(chooseRiskFirst);
        return null;
      }),
      households: { ...fields.number('sumquantity'), keyboardType: 'numeric' as const },
      applicant: text('appliname'),
      identityType: this.entry(['identifytype', 'identifytypename'], () => this.identityTypes()),
      identityNumber: text('identifynumber'),
      phone: { ...text('mobile'), keyboardType: 'tel' as const },
    };
  }

  /** Whether nothing is missing; the user has been told otherwise. */
  check(): boolean {
    const { record } = this;
    const [, message] =
      [
        [record.administration1, '请选择投保行政区划'] as const,
        [record.classcode, '请选择险种大类'] as const,
        [record.riskcode, '请选择险种'] as const,
        [record.subjectMatterLists?.length, '请选择标的'] as const,
        [record.appliname, '请输入投保人'] as const,
      ].find(([value]) => !value) ?? [];
    if (message) showLack(message);
    return !message;
  }

  /** Finds the names of codes that come without them. */
  async loadNames(): Promise<void> {
    const { record } = this;
    const [businessTypes, insuredMethods, identityTypes] = await Promise.all([
      this.businessTypes(record.riskcode ?? ''),
      this.insuredMethods(),
      this.identityTypes(),
    ]);
    record.businesstype1name = nameOf(record.businesstype1, businessTypes);
    record.policytypename = nameOf(record.policytype, insuredMethods);
    // The row has this one, which stays where the list lacks it.
    record.identifytypename = nameOf(record.identifytype, identityTypes) || record.identifytypename;
    this.redraw();
  }

  // Risks, and what hangs on them

  private forgetRisk(): void {
    assign(this.record, {
      subjectMatterLists: [],
      businesstype1: '',
      businesstype1name: '',
    });
    this.redraw();
  }

  /** What a record gets with its risk; null when it can't be had, which the user has been told. */
  private async factsOf({ riskcode, templatecode }: ChosenRisk) {
    const { record, options } = this;
    const [detail, businessTypes, coverages] = await Promise.all([
      InsuranceListService.getRiskDetail(riskcode, options.type),
      this.businessTypes(riskcode),
      options.takesCoverage ? this.coveragesOf(riskcode) : [],
    ]);
    if (detail && Object.values(detail).every((value) => value === null)) return null;
    const businesstype1 = detail?.businesstypeagr ?? '01';
    const awardfill = detail?.awardfill ?? null;
    const { policytype, policytypename } = record;
    const methods = await this.ofRisk('InsuredMethod', riskcode);
    const hasMethod =
      methods.length === 0 || methods.some(({ codeCode }) => codeCode === policytype);
    const award = await DataDictionaryType.awardfill.getChipDtoWithDictionary({
      chipCode: awardfill,
    });
    const before = riskcode === record.riskcode ? record.subjectMatterLists : [];
    return {
      templatecode,
      payMode: detail?.coverageconfirmtype ?? '2',
      businesstype1,
      businesstype1name: nameOf(businesstype1, businessTypes),
      awardfill,
      awardfillname: award.chipName,
      policytype: hasMethod ? policytype : '',
      policytypename: hasMethod ? policytypename : '',
      subjectMatterLists: coverages.length > 0 ? coverages.slice(0, 1) : before,
    };
  }

  private coveragesOf(riskcode: string): Promise<ProductKindBaseDto[]> {
    const request = QueryProductKindByRiskCodeReq.with({ proposalflag: '1', riskcode });
    const { type } = this.options;
    return QueryProductService.queryProductKindByRiskCode(request, { showLoading: true, type });
  }

  private async chooseSubjects(choose: (chosen: ProductKindBaseDto[]) => void): Promise<void> {
    const { riskcode, subjectMatterLists } = this.record;
    if (!riskcode) return void Alert(chooseRiskFirst);
    await this.findTemplate();
    const coverages = await this.coveragesOf(riskcode);
    const items = coverages.map((coverage) =>
      ChipDto.with({
        chipCode: coverage.itemcode,
        chipName: coverage.itemcname,
        flag: coverage.calculateflag,
        serialnum: coverage.kindcode,
      }),
    );
    const confirm = (chosen: ChipDto[]) => {
      const mainOnes = chosen.filter(({ flag }) => flag === '1');
      if (mainOnes.length > 1 && this.record.templatecode !== TemplateCode.greenhouses)
        Alert('主险只能选择一个');
      else if (chosen.length > 0) choose(chosen.map((item) => coverages[items.indexOf(item)]!));
    };
    const before = (subjectMatterLists ?? []).map(
      ({ itemcode, kindcode }) => `${itemcode},${kindcode}`,
    );
    await ChooseDialog.multy(confirm, before, items);
  }

  /** A record from the gateway doesn't tell the template of its risk. */
  private async findTemplate(): Promise<void> {
    const { record, options } = this;
    if (record.templatecode !== null || options.type === CacheType.offline) return;
    const request = TemplateCodeReqDto.with({ classcode: record.classcode });
    const risks = await InsuranceListService.getRisk(request);
    if (!risks) return;
    const risk = risks.find(({ riskcode }) => riskcode === record.riskcode);
    record.templatecode = risk?.templatecode ?? '';
  }

  // Dictionaries

  /** A row for an entry of a list; null when there is nothing to choose yet. */
  private entry(place: Entry, load: () => Promise<Result[] | null>) {
    return this.fields.oneOf(place, async () => {
      const entries = await load();
      return entries?.map(({ codeCode, codecname }) => ChipDto.of(codeCode, codecname));
    });
  }

  private async ofRisk(codeType: string, riskCode: string | null): Promise<Result[]> {
    const { type } = this.options;
    const entries = await DataDictionaryService.getDataDictionary(codeType, riskCode ?? '', {
      type,
    });
    return entries ?? [];
  }

  private businessTypes(riskCode: string): Promise<Result[]> {
    return this.ofRisk('BusinessType', riskCode);
  }

  private async insuredMethods(): Promise<Result[]> {
    const entries = await this.ofRisk('InsuredMethod', this.record.riskcode);
    return entries.filter(({ codeCode }) => codeCode !== '02');
  }

  private async identityTypes(): Promise<Result[]> {
    const { type } = this.options;
    const request = QueryDictionaryReq.with({ codeType: 'IdentifyType' });
    const entries = await DataDictionaryService.getDataDictionaryByCodetype(request, { type });
    return entries.filter(({ codeCode }) => ['01', '73'].includes(codeCode ?? ''));
  }
}

const nameOf = (code: string | null, entries: Result[]): string =>
  entries.findLast(({ codeCode }) => codeCode === code)?.codecname ?? '';
