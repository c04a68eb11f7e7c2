import { CheckAssistantListContent } from '@/model/workbench/policyTasks/check_assistant_list';
import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { CasePhotos } from '@/widgets/photos/case_photos';
import { proposalPhotos } from '../proposal_photos';

export class CheckStandardDetailPageState extends ScreenState {
  readonly proposal = CheckAssistantListContent.fromJson(this.route.map);
  private readonly number = this.proposal.proposalno ?? '';
  readonly photos = new CasePhotos({
    number: this.number,
    // Photographs can be taken while a weak signal still brings the others.
    archive: proposalPhotos(this.number, { showLoading: false }),
    canEdit: ({ flag }) => flag !== '1',
    onSent: () => Alert('影像资料上传成功'),
  });

  override initState(): void {
    this.photos.load();
  }
}
