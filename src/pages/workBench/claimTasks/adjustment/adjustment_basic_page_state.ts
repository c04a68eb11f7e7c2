import { Alert } from '@/utils/alert';
import { mostHouseholds } from '../widgets/household_cards';
import { AdjustmentStepState, updateBasicPart } from './adjustment_editor';

export class AdjustmentBasicPageState extends AdjustmentStepState {
  override check(): boolean {
    const { canEdit, hasMoreHouseholds, adjustment } = this.props;
    const isTooMany = hasMoreHouseholds || adjustment.prplvirturlitemDtos!.length > mostHouseholds;
    if (canEdit && isTooMany) {
      Alert('该单分户过多，请移至PC端操作');
      return false;
    }
    updateBasicPart(this.props);
    return true;
  }
}
