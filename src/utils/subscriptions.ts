// What a page or a model listens to, so that all of it can end together.

export class Subscriptions {
  private readonly cancels: (() => void)[] = [];

  add(cancel: () => void): void {
    this.cancels.push(cancel);
  }

  cancel(): void {
    for (const cancel of this.cancels.splice(0)) cancel();
  }
}
