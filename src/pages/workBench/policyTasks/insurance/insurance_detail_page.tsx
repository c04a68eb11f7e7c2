import { useScreenState } from '@/provider/screen_state';
import { InsuranceDetailPageState, type NewProposal } from './insurance_detail_page_state';

/** The editor of a proposal. */
export default function InsuranceDetailPage({ created }: { created?: NewProposal }) {
  useScreenState(InsuranceDetailPageState, created);
  return <main className="page" />;
}
