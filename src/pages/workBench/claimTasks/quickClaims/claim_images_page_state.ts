import { ScreenState } from '@/provider/screen_state';
import { safeStr } from '@/utils/json_analytic';
import { photosOfClaim } from './photos_of_claim';

export class ClaimImagesPageState extends ScreenState {
  readonly canEdit = this.route.map.enableEdit !== false;
  readonly photos = photosOfClaim({
    registno: safeStr(this.route.map.businessno),
    policyno: this.textOf('policyno'),
    riskcode: this.textOf('riskcode'),
    templatecode: this.textOf('templatecode'),
    canEdit: this.canEdit,
  });

  override initState(): void {
    this.photos.load();
  }

  private textOf(key: string): string | null {
    return safeStr(this.route.map[key]) || null;
  }
}
