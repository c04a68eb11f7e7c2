// The two rows by which filters and forms choose a risk: first its class, then the risk itself.
import { CacheType } from '@/controller/cache/cache_manager';
import { ChipDto } from '@/model/common/chip_dto';
import { QueryDictionaryReq } from '@/model/common/query_dictionary_resp';
import { TemplateCodeReqDto } from '@/model/workbench/policyTasks/risk';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { Alert } from '@/utils/alert';
import { OVKCupertinoPick } from './cupertino_pick';
import { type ChosenRisk, CustomDialogView } from './custom_dialog_view';
import type { Place, RecordFields } from './record_fields';

interface Options<R> {
  type?: CacheType;
  /** Whether the risk stays when another class is chosen. */
  keepsRisk?: boolean;
  /** Told while there is no class to choose a risk from. */
  noClass?: string;
  /** Told where a class has no risks. */
  noRisks?: string;
  /** Runs after another class has been stored: more than the risk may hang on it. */
  onOtherClass?: () => void;
  /**
   * Finds what else the record gets with a risk. The risk is stored only together with that, and not
   * at all when this gives null.
   */
  withRisk?: (chosen: ChosenRisk) => Promise<Partial<R> | null>;
  /** Runs after another risk has been stored. */
  onOtherRisk?: (chosen: ChosenRisk) => void;
}

const notStored = '该数据未缓存，请到离线工作台首页进行数据缓存';

/** `riskClass` and `risk` tell where the record holds them. */
export function riskRows<R extends object>(
  fields: RecordFields<R>,
  riskClass: Place<R>,
  risk: Place<R>,
  options: Options<R> = {},
) {
  const { type = CacheType.online, keepsRisk, onOtherClass, withRisk, onOtherRisk } = options;
  const { noClass = '请选择险种大类' } = options;
  const noRisks = type === CacheType.offline ? notStored : (options.noRisks ?? '未查询到险种');

  return {
    riskClass: fields.pick(fields.held(riskClass)?.chipName ?? null, async (change) => {
      const request = QueryDictionaryReq.with({ codeType: 'ClassCodeType' });
      const classes = await DataDictionaryService.getDataDictionaryByCodetype(request, { type });
      if (classes.length === 0 && type === CacheType.offline) return Alert(notStored);
      const initCode = fields.held(riskClass)?.chipCode;
      const choose = (chosen: ChipDto) => {
        const isOther = chosen.chipCode !== initCode;
        change({
          ...(isOther && !keepsRisk && fields.holding(risk, ChipDto.of('', ''))),
          ...fields.holding(riskClass, chosen),
        });
        if (isOther) onOtherClass?.();
      };
      const choices = classes.map(({ codeCode, codecname }) => ChipDto.of(codeCode, codecname));
      return OVKCupertinoPick.dropSingleSelect(choose, choices, { initCode });
    }),

    risk: fields.pick(fields.held(risk)?.chipName ?? null, async (change) => {
      const classcode = fields.held(riskClass)?.chipCode;
      if (!classcode) return Alert(noClass);
      const initCode = fields.held(risk)?.chipCode ?? '';
      const choose = async (chosen: ChosenRisk) => {
        const more = withRisk && (await withRisk(chosen));
        if (more === null) return;
        change({ ...fields.holding(risk, ChipDto.of(chosen.riskcode, chosen.riskcname)), ...more });
        if (chosen.riskcode !== initCode) onOtherRisk?.(chosen);
      };
      const request = TemplateCodeReqDto.with({ classcode });
      const risks = await InsuranceListService.getRisk(request, { showLoading: true, type });
      if (risks?.length === 0) Alert(noRisks);
      else if (risks) CustomDialogView.showRiskDialog(choose, risks, initCode);
    }),
  };
}
