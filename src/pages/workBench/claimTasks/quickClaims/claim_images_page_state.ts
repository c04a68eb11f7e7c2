import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { safeStr } from '@/utils/json_analytic';
import { CasePhotos } from '@/widgets/photos/case_photos';
import { quickClaimPhotos } from '../claim_photos';

export class ClaimImagesPageState extends ScreenState {
  readonly canEdit = this.route.map.enableEdit !== false;
  private readonly registno = safeStr(this.route.map.businessno);
  readonly photos = new CasePhotos({
    number: this.registno,
    archive: quickClaimPhotos({
      registno: this.registno,
      policyno: this.textOf('policyno'),
      riskcode: this.textOf('riskcode'),
      templatecode: this.textOf('templatecode'),
    }),
    codeType: 'ImageType',
    canEdit: ({ flag }) => this.canEdit && flag !== '1',
    isReadOnly: !this.canEdit,
    onSent: () => Alert('影像资料上传成功'),
  });

  override initState(): void {
    this.photos.load();
  }

  private textOf(key: string): string | null {
    return safeStr(this.route.map[key]) || null;
  }
}
