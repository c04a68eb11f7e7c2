// Something that tells those who show it when it has changed.

export class ChangeNotifier {
  private readonly listeners = new Set<() => void>();
  /** Grows with every change, so that a view sees whether it is out of date. */
  changes = 0;

  /** Listens until the returned function is called. */
  readonly addListener = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };

  notifyListeners(): void {
    this.changes++;
    for (const listener of [...this.listeners]) listener();
  }
}
