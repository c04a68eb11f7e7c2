// Proposals that were collected without a network and uploaded later.
import { type Endpoints, refuse } from './endpoint';
import { addPhotos } from './photos';
import type { Plot } from './plots';
import { keepRecord } from './temporary_records';

/** A proposal as it arrived, with its plots and photos. */
export interface OfflineProposal {
  record: Record<string, unknown>;
  plots: Plot[];
  photos: Record<string, string>[];
}

export const offlineProposalEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/certificateOfCertificateSaveOffline': ({ body, state, user }) => {
    const [record] = body.certificateOfCertificateDtoList;
    const { objectList: plots, prptImageOneByOneDtoList: photos } = body;
    if (!record.riskcode) return refuse('险种代码不能为空');
    if (photos.some(({ fileId }: { fileId: string }) => !state.files.has(fileId))) {
      return refuse('影像资料不存在，请重新上传');
    }
    // A second upload of the same record is one whose answer got lost, with what was corrected since.
    const known = [...state.offlineProposals].find(
      ([, earlier]) => earlier.record.reservationNo === record.reservationNo,
    );
    const proposalNo = known?.[0] ?? `Z320832${2026_000_001 + state.offlineProposals.size}`;
    for (const { code } of known?.[1].plots ?? []) state.plots.delete(code);
    state.photos = state.photos.filter(({ businessno }) => businessno !== proposalNo);
    keepRecord(state, user, proposalNo, record);
    state.offlineProposals.set(proposalNo, { record, plots, photos });
    for (const plot of plots) state.plots.set(plot.code, { ...plot, beforePolicyNum: proposalNo });
    addPhotos(state, proposalNo, photos);
    return { proposalNoList: [proposalNo] };
  },
};
