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
      main && nameUnit(main),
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

  /** Gives a proposal without a unit the usual one of its risk. Fails when that can't be had. */
  static async fillUnit(main: PrpTmain): Promise<void> {
    if (main.statunitcode) return;
    const usual = await usualUnit(main.riskcode);
    // The user may have chosen another one meanwhile.
    if (main.statunitcode || !usual) return;
    main.statunitcode = main.unitcode = usual.chipCode;
    main.statunitname = main.unitname = usual.chipName;
  }
}

/** What the insurer counts a risk in, unless the user chooses something else. */
export async function usualUnit(riskcode: string | null) {
  const [usual] = await dictionaries.unitcode.pickSoruceList({ riskCode: riskcode ?? '' });
  return usual;
}

async function nameUnit(main: PrpTmain): Promise<void> {
  await ProposalNames.fillUnit(main).catch(() => {});
  const riskCode = main.riskcode ?? '';
  await fillName(main, 'statunitcode', 'statunitname', dictionaries.unitcode, riskCode);
}

function fillDates(main: PrpTmain): void {
  const dates = usualDates();
  for (const field of Object.keys(dates) as (keyof typeof dates)[]) main[field] ||= dates[field];
}
