import { areaName, lastAdministration } from '@/model/common/administration_model';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { nameOf } from '@/services/common/fill_name';
import { openMap } from '@/services/workbench/open_map';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';

/** Opens the map with the plots of a stored proposal; not, after a message, when it can't be had. */
export async function openUnderwritingMap(proposalno: string): Promise<void> {
  const proposal = await ProposalQueries.queryProposalQueryDetailReq(proposalno);
  const main = proposal.tmainQueryDetailRespDto;
  if (!main) return;
  const riskcode = main.riskcode ?? '';
  await openMap({
    type: '1',
    area: lastAdministration(main),
    proposalno,
    administrationname: areaName(main),
    appliname: proposal.tappliQueryDetailjRespDtos?.[0]?.insuredname,
    businesstype1name: await nameOf(DataDictionaryType.businessType, main.businesstype1, riskcode),
    classname: riskcode.includes('31') ? '种植险' : riskcode.includes('32') ? '养殖险' : '森林险',
    subjectMatterLists: proposal.coverages.map(({ itemdetailname }) => itemdetailname).join(','),
    riskname: main.riskCodeName,
    city: main.administrationname2,
  });
}
