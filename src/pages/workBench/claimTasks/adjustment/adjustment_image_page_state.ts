import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { safeStr } from '@/utils/json_analytic';
import { DirectPhotos } from '@/widgets/photos/direct_photos';
import { claimPhotos } from '../claim_photos';

export class AdjustmentImagePageState extends ScreenState {
  private readonly basic = SaveAdjustmentReqDto.fromJson(
    this.route.map.saveAdjustmentReq,
  ).saveAdjustBasicReqDto;
  readonly registno = this.basic?.registno ?? '';
  readonly policyno = this.basic?.policyno ?? '';
  readonly photos = new DirectPhotos({
    number: this.registno,
    archive: claimPhotos({
      businessno: this.registno,
      policyno: this.policyno,
      riskcode: this.basic?.riskcode ?? null,
      templatecode: safeStr(this.route.map.templatecode),
      isAdjustment: true,
    }),
    codeType: 'ImageType',
    canEdit: ({ flag }) => this.route.map.canEdit === true && flag !== '1',
    onSent: () => Alert('影像资料上传成功'),
  });

  override initState(): void {
    this.photos.load();
  }
}
