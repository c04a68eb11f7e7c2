import { areaName, lastAdministration } from '@/model/common/administration_model';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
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
    businesstype1name: await businessTypeName(riskcode, main.businesstype1),
    classname: riskcode.includes('31') ? '种植险' : riskcode.includes('32') ? '养殖险' : '森林险',
    subjectMatterLists: proposal.coverages.map(({ itemdetailname }) => itemdetailname).join(','),
    riskname: main.riskCodeName,
    city: main.administrationname2,
  });
}

async function businessTypeName(riskCode: string, code: string | null): Promise<string> {
  const types = await DataDictionaryService.getDataDictionary('BusinessType', riskCode);
  return types?.findLast(({ codeCode }) => codeCode === code)?.codecname ?? '';
}
