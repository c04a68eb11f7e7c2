import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { openMap } from '@/services/workbench/open_map';
import { lastAdministration } from '@/services/workbench/policyTasks/household_rows';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';

/** Opens the map with the plots of a stored proposal; not, after a message, when it can't be had. */
export async function openUnderwritingMap(proposalno: string): Promise<void> {
  const proposal = await ProposalQueries.queryProposalQueryDetailReq(proposalno);
  const main = proposal.tmainQueryDetailRespDto;
  if (!main) return;
  const riskcode = main.riskcode ?? '';
  const names = ([1, 2, 3, 4, 5] as const).map((level) => main[`administrationname${level}`]);
  const coverages = [
    ...(proposal.titemkindMainQueryDetailRespDtos ?? []),
    ...(proposal.titemkindAttachQueryDetailRespDtos ?? []),
  ];
  await openMap({
    type: '1',
    area: lastAdministration(main),
    proposalno,
    administrationname: names.join(''),
    appliname: proposal.tappliQueryDetailjRespDtos?.[0]?.insuredname,
    businesstype1name: await businessTypeName(riskcode, main.businesstype1),
    classname: riskcode.includes('31') ? '种植险' : riskcode.includes('32') ? '养殖险' : '森林险',
    subjectMatterLists: coverages.map(({ itemdetailname }) => itemdetailname).join(','),
    riskname: main.riskCodeName,
    city: main.administrationname2,
  });
}

async function businessTypeName(riskCode: string, code: string | null): Promise<string> {
  const types = await DataDictionaryService.getDataDictionary('BusinessType', riskCode);
  return types?.findLast(({ codeCode }) => codeCode === code)?.codecname ?? '';
}
