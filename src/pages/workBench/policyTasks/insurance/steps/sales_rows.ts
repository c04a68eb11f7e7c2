import { AuthService } from '@/controller/session/auth_service';
import { ChipDto } from '@/model/common/chip_dto';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { DispatchService } from '@/services/workbench/policyTasks/dispatch_service';
import { QueryProductService } from '@/services/workbench/policyTasks/query_product_service';
import { Alert } from '@/utils/alert';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import type { RecordFields } from '@/widgets/pickers/record_fields';
import { TreeSelect } from '@/widgets/pickers/tree_select';
import { giveTo, noAgent } from '../start_proposal';

/** Business without an agent. */
const direct = '0';

/** The rows that tell who sells a proposal. Each depends on those before it. */
export function salesRows(
  { oneOf, pick }: RecordFields<PrpTmain>,
  main: PrpTmain,
  onOtherInstitution: () => void,
) {
  const riskCode = main.riskcode ?? '';
  return {
    institution: pick(main.comName, async (change) => {
      const { comCode } = await AuthService.getUserInfo();
      const tree = await DispatchService.queryAgriculturalTree(comCode ?? '');
      if (!tree.data) return Alert(tree.message);
      TreeSelect.multy(
        ([organ]) => {
          if (!organ?.code) return;
          if (organ.code !== main.comcode) onOtherInstitution();
          giveTo(main, organ.code, organ.name);
          change({});
        },
        [main.comcode ?? ''],
        tree,
      );
    }),

    salesman: oneOf(['handler1code', 'tHandler1Name'], async () => {
      if (!main.comcode) return void Alert('请选择归属机构');
      const salesmen = await QueryProductService.findPrpDUser(main.comcode);
      return salesmen.map(({ code, name }) => ChipDto.of(code, `${code} ${name}`));
    }),

    source: pick(main.businessnaturename, (change) =>
      OVKPickerDataService.pickSingleData(
        ({ chipCode, chipName }) => {
          const needsOther = chipCode !== main.businessnature || chipCode === direct;
          change({
            businessnature: chipCode,
            businessnaturename: chipName,
            ...(needsOther && noAgent),
          });
        },
        DataDictionaryType.businessnature,
        { initCode: main.businessnature, riskCode },
      ),
    ),

    agent: pick(main.agentcodeName, async (change) => {
      const { comcode, businessnature } = main;
      if (!comcode) return Alert('请选择归属机构');
      if (!businessnature) return Alert('请选择业务来源');
      const agents = await QueryProductService.getAgentByComCodeAndAgent(
        businessnature,
        comcode,
        riskCode,
      );
      OVKCupertinoPick.dropSingleSelect(
        ({ chipCode: agentcode, chipName: agentcodeName }) => {
          const isOther = agentcode !== main.agentcode;
          change({ agentcode, agentcodeName, ...(isOther && { agreementno: '' }) });
        },
        agents.map(({ code, name }) => ChipDto.of(code, name)),
        { initCode: main.agentcode },
      );
    }),

    agreement: pick(main.agreementno, async (change) => {
      if (!main.agentcode) return Alert('请选择代理人');
      const agreements = await QueryProductService.queryAgreement(main.agentcode);
      OVKCupertinoPick.dropSingleSelect(
        ({ chipCode }) => change({ agreementno: chipCode }),
        agreements.map(({ agreementNo }) => ChipDto.of(agreementNo, agreementNo)),
        { initCode: main.agreementno },
      );
    }),
  };
}
