/** For loads that overlap, such as searches while typing: only the one begun last is heard. */
export class LatestLoad {
  private begun = 0;

  /** Shows what was loaded, unless a later load has begun meanwhile; then a failure is dropped too. */
  async run<T>(load: () => Promise<T>, show: (loaded: T) => void): Promise<void> {
    const turn = ++this.begun;
    const isLatest = () => turn === this.begun;
    try {
      const loaded = await load();
      if (isLatest()) show(loaded);
    } catch (error) {
      if (isLatest()) throw error;
    }
  }

  /** What is still under way is no longer wanted. */
  cancel(): void {
    this.begun++;
  }
}
