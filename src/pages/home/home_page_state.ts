import { setStatusBar } from '@/platform/status_bar';
import { ScreenState } from '@/provider/screen_state';

export class HomePageState extends ScreenState {
  override initState(): void {
    setStatusBar('#737bf2');
  }
}
