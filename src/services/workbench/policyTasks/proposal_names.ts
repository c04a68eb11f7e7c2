import {
  type ProposalSaveReq,
  usualDates,
} from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { DataDictionaryType as dictionaries } from '../../common/data_dictionary_type';
import { fillName } from '../../common/fill_name';

export class ProposalNames {
  /** Fills in the names of a proposal's codes, and the dates and the unit where it has none. */
  static async translate(proposal: ProposalSaveReq): Promise<void> {
    const { tmainQueryDetailRespDto: main, tmainagriDto: agri } = proposal;
    const people = [
      ...(proposal.tappliQueryDetailjRespDtos ?? []),
      ...(proposal.tinsuredQueryDetailjRespDtos ?? []),
    ];
    if (main) fillDates(main);
    await Promise.all([
      main && fillName(main, 'paymode', 'paymodename', dictionaries.amountConfirmMethod),
      main && fillName(main, 'awardfill', 'awardfillname', dictionaries.awardfill),
      main && fillName(main, 'forestmaintype', 'forestmaintypename', dictionaries.forestMainType),
      main && fillName(main, 'arguesolution', 'arguesolutionname', dictionaries.arguesolution),
      main && fillName(main, 'arbitboardname', 'arbitboardcname', dictionaries.arbitraryBoard),
      main && fillUnit(main),
      agri && fillName(agri, 'forestry', 'forestryname', dictionaries.forestry),
      ...people.map((person) =>
        fillName(
          person,
          'otherpersonidentifytype',
          'otherpersonidentifytypename',
          dictionaries.identityType,
        ),
      ),
      ...(proposal.tbeneficialownerDtos ?? []).map((owner) =>
        fillName(owner, 'identitytype', 'identifytypename', dictionaries.identityType),
      ),
    ]);
  }
}

function fillDates(main: PrpTmain): void {
  const dates = usualDates();
  for (const field of Object.keys(dates) as (keyof typeof dates)[]) main[field] ||= dates[field];
}

/** A proposal without a unit gets the usual one of its risk. */
async function fillUnit(main: PrpTmain): Promise<void> {
  const riskCode = main.riskcode ?? '';
  const [usual] = await dictionaries.unitcode.pickSoruceList({ riskCode }).catch(() => []);
  if (!main.statunitcode && usual) {
    main.statunitcode = main.unitcode = usual.chipCode;
    main.unitname = usual.chipName;
  }
  if (!main.statunitcode) return;
  await fillName(main, 'statunitcode', 'statunitname', dictionaries.unitcode, riskCode);
}
