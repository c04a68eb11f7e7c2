// A broadcast channel of typed events: an event's class is its channel.
import { Subject } from './subject';

type EventType<T> = abstract new (...args: never[]) => T;

export class EventBus {
  private readonly subjects = new Map<unknown, Subject<never>>();

  fire(event: object): void {
    this.subjects.get(event.constructor)?.add(event as never);
  }

  /** Listens until the returned function is called. */
  on<T extends object>(type: EventType<T>, listener: (event: T) => void): () => void {
    const subject = this.subjects.get(type) ?? new Subject<never>();
    this.subjects.set(type, subject);
    return subject.listen(listener);
  }
}
