/** Hands objects from one screen to the next. The newest object comes out first. */
export class Queue {
  private readonly items: unknown[] = [];

  push(item: unknown) {
    this.items.push(item);
  }

  pop(): unknown {
    return this.items.pop();
  }

  isEmpty() {
    return this.items.length === 0;
  }
}
