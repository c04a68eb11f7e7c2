import { ScreenState } from '@/provider/screen_state';
import { safeStr } from '@/utils/json_analytic';
import { CasePhotos } from '@/widgets/photos/case_photos';
import { claimPhotos } from '../claim_photos';

export class ImageDataPageState extends ScreenState {
  private readonly businessno = safeStr(this.route.map.businessno);
  readonly photos = new CasePhotos({
    number: this.businessno,
    archive: claimPhotos({
      businessno: this.businessno,
      policyno: null,
      riskcode: null,
      templatecode: null,
      pageSize: 500,
    }),
    codeType: 'ImageType',
    canEdit: () => false,
    isReadOnly: true,
  });

  override initState(): void {
    this.photos.load();
  }
}
