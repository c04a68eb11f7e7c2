import { administrationLevels } from '@/model/common/administration_model';
import { openMap } from './open_map';
import { ProposalQueries } from './policyTasks/proposal_queries';

interface Claim {
  policyno: string | null;
  registno: string | null;
  riskname: string | null;
}

/**
 * Shows the plots of the policy that a claim is for. Without the policy, of which the user is told,
 * nothing opens.
 */
export async function openPolicyPlots({ policyno, registno, riskname }: Claim): Promise<void> {
  const number = policyno ?? '';
  const policy = await ProposalQueries.queryPolicyInfoByPolicyNo(number, { cache: true });
  const main = policy.tmainQueryDetailRespDto;
  if (!main) return;
  const level = administrationLevels.findLast((level) => main[`administration${level}`]);
  await openMap({
    type: '2',
    area: level ? main[`administration${level}`] : '',
    administrationname: level ? main[`administrationname${level}`] : '',
    proposalno: number,
    riskname: riskname ?? '',
    registno: registno ?? '',
    readOnly: '1',
    templatecode: main.templatecode,
  });
}
