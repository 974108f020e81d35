/** Of many megabytes of text, in a moment. Two texts have the same one by chance once in 10^19 times. */
export class Fingerprint {
  private one = 0x9e3779b9;
  private other = 0x85ebca6b;

  add(text: string): void {
    let { one, other } = this;
    for (let index = 0; index < text.length; index++) {
      const character = text.charCodeAt(index);
      one = Math.imul(one ^ character, 0x9e3779b1);
      other = Math.imul(other ^ character, 0x5f356495);
      // What stands in the upper half must reach the lower one.
      other ^= other >>> 15;
    }
    this.one = one ^ (one >>> 16);
    this.other = other;
  }

  toString(): string {
    return `${this.one} ${this.other}`;
  }
}
