import type { ReactNode } from 'react';
import { useScreenState } from '@/provider/screen_state';
import { CommonEventPageState } from './common_event_page_state';

/** Around the main page and the sign-in page: a fresh event bus, the loading overlay, the updates. */
export function CommonEventPage({ children }: { children: ReactNode }) {
  // The screen listens from its first moment on, so the new bus comes first.
  return useScreenState(CommonEventPageState).hasBus && children;
}
