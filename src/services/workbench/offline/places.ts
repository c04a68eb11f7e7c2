// A few places for work that runs at once; the rest waits in line.

export class Places {
  private readonly line = new Set<() => void>();

  constructor(private free: number) {}

  /** Waits for a place; fails when `signal` ends the waiting. */
  async take(signal: AbortSignal): Promise<void> {
    signal.throwIfAborted();
    if (this.free > 0) {
      this.free--;
      return;
    }
    await new Promise<void>((take, leave) => {
      this.line.add(take);
      signal.addEventListener('abort', () => this.line.delete(take) && leave(signal.reason));
    });
  }

  /** Gives a place that was taken to the next in line. */
  leave(): void {
    const [next] = this.line;
    if (next) {
      this.line.delete(next);
      next();
    } else this.free++;
  }
}
