import { StrictMode } from 'react';
import { KeyboardRootWidget } from '@/packages/shield_keyboard/keyboard_root_widget';
import { LoadingDialog } from './loading_page';
import { ScreenStack } from './screen_stack';

/** The open screens, with the secure keyboard and the loading overlay above them. */
export const RootWidget = () => (
  <StrictMode>
    <KeyboardRootWidget>
      <ScreenStack />
      <LoadingDialog />
    </KeyboardRootWidget>
  </StrictMode>
);
