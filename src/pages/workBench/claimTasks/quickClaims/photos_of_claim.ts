import { Alert } from '@/utils/alert';
import { CasePhotos } from '@/widgets/photos/case_photos';
import { quickClaimPhotos } from '../claim_photos';

type Options = Parameters<typeof quickClaimPhotos>[0] & { canEdit: boolean };

/** The photos of a quick claim, which its own screen shows and a submission sends. */
export const photosOfClaim = ({ canEdit, ...claim }: Options) =>
  new CasePhotos({
    number: claim.registno,
    archive: quickClaimPhotos(claim),
    codeType: 'ImageType',
    canEdit: ({ flag }) => canEdit && flag !== '1',
    isReadOnly: !canEdit,
    onSent: () => Alert('影像资料上传成功'),
  });
