/** For what a tap starts: a second tap, while the first is still at work, must not do it again. */
export class OneAtATime {
  private isRunning = false;

  async run(action: () => Promise<unknown>): Promise<void> {
    if (this.isRunning) return;
    this.isRunning = true;
    try {
      await action();
    } finally {
      this.isRunning = false;
    }
  }
}
