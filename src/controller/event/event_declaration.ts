// The application's event bus and the events that screens send each other on it.
import type { UserInfo } from '@/model/user/user_info';
import { EventBus } from './event_bus';

/** The current bus. `CommonEventPage` replaces it; whoever subscribed before hears nothing more. */
export let eventBus = new EventBus();

export function replaceEventBus(): void {
  eventBus = new EventBus();
}

/** The loading overlay opens or closes. */
export class LoadingEvent {
  constructor(readonly show: boolean) {}
}

/** A gateway call failed. */
export class NetWorkErrorEvent {}

/** The user record was changed by a screen. */
export class UserInfoChangeEvent {
  constructor(readonly userInfo: UserInfo) {}
}

/** The farmer editor asks its targets to check themselves. */
export class CustomerCheckEvent {}

/** A target's answer: empty when it is valid, else the message. */
export class CustomerFeedbackEvent {
  constructor(readonly message: string) {}
}

/** A proposal was ticked or unticked for the SMS verification. */
export class NotesVerificationItemEvent {
  constructor(
    readonly proposalno: string,
    readonly selected: boolean,
  ) {}
}

/** A map package was unpacked or deleted. */
export class DownloadEvent {}
