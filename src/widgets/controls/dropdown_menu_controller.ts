import { dropSecondTap } from '@/platform/second_tap';
import { ChangeNotifier } from '@/utils/change_notifier';

/** Opens and closes a `DropDownMenu`; it belongs to the state of the screen. */
export class DropdownMenuController extends ChangeNotifier {
  isShow = false;

  show(): void {
    this.isShow = true;
    this.notifyListeners();
  }

  hide(): void {
    this.isShow = false;
    dropSecondTap();
    this.notifyListeners();
  }

  toggle = (): void => {
    if (this.isShow) this.hide();
    else this.show();
  };
}
