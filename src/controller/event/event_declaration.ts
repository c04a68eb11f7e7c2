// The application's event bus and the events that screens send each other on it.
import type { UserInfo } from '@/model/user/user_info';
import type { Connectivity } from '@/platform/network';
import { EventBus } from './event_bus';

let buses = [new EventBus()];

/** The newest bus. Every `CommonEventPage` brings its own, for itself and the screens above it. */
export let eventBus = buses[0]!;

function use(remaining: EventBus[]) {
  buses = remaining;
  eventBus = buses.at(-1)!;
}

/** Puts a new bus in place. The returned function takes it away, and the one before serves again. */
export function replaceEventBus(): () => void {
  const bus = new EventBus();
  use([...buses, bus]);
  return () => use(buses.filter((other) => other !== bus));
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

/** A tab of the policy query has an answer: how many policies there are, in all and by class. */
export class QueryPolicyItemWidgetEvent {
  constructor(
    readonly all: string,
    readonly planting: string,
    readonly breeding: string,
    readonly forest: string,
  ) {}
}

/** A proposal was ticked or unticked for the SMS verification. */
export class NotesVerificationItemEvent {
  constructor(
    readonly proposalno: string,
    readonly selected: boolean,
  ) {}
}

/** The offline workbench has looked for a network. */
export class NetWorkChangeEvent {
  constructor(readonly network: Connectivity) {}
}

/** The list of the SMS verification that is in view has to start over. */
export class NotesVertificationEvent {}

/** A map package was unpacked or deleted. */
export class DownloadEvent {}
