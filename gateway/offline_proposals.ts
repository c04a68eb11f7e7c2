// Proposals that were collected without a network and uploaded later.
import { type Endpoints, refuse } from './endpoint';

/** A proposal as it arrived, with its plots and photos. */
export interface OfflineProposal {
  record: Record<string, unknown>;
  plots: Record<string, unknown>[];
  photos: Record<string, unknown>[];
}

export const offlineProposalEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/certificateOfCertificateSaveOffline': ({ body, state }) => {
    const [record] = body.certificateOfCertificateDtoList;
    const { objectList: plots, prptImageOneByOneDtoList: photos } = body;
    if (!record.riskcode) return refuse('险种代码不能为空');
    if (photos.some(({ fileId }: { fileId: string }) => !state.files.has(fileId))) {
      return refuse('影像资料不存在，请重新上传');
    }
    const proposalNo = `Z320832${2026_000_001 + state.offlineProposals.size}`;
    state.offlineProposals.set(proposalNo, { record, plots, photos });
    return { proposalNoList: [proposalNo] };
  },
};
