// The application's ready-made dialogs, by the names under which every screen calls them. All close
// before they call back.
import { alert } from './dialogs/alert_dialog';
import { showBatchDialog } from './dialogs/batch_dialog';
import { clearCache } from './dialogs/clear_cache';
import { showCommonDialog } from './dialogs/common_dialog';
import { showCopyDialog } from './dialogs/copy_dialog';
import { imgEnlarge } from './dialogs/img_enlarge';
import { moreFunction } from './dialogs/more_function';
import { showQRCodeDialog } from './dialogs/qr_code_dialog';
import { showSelectPayment } from './dialogs/select_payment';

export const ShowDialogPage = {
  showCommonDialog,
  alert,
  clearCache,
  moreFunction,
  showBatchDialog,
  showQRCodeDialog,
  showCopyDialog,
  showSelectPayment,
  imgEnlarge,
};
