import { isAnsweredWith } from '@/errors/http-error';

/**
 * One user on one server, which locks out who tries a wrong password again and again. So the first log-in speaks
 * for those that come meanwhile, and what was refused is tried anew only by a run, which begins with the general one.
 */
export class Session {
  /** By unit number. Under the empty one stands what tells whether the password is right. */
  private readonly answers = new Map<string, Promise<unknown>>();

  /** Why the server does not let the user in any more. */
  refusal?: string;

  async logIn<T>(unitNo: string | null | undefined, send: () => Promise<T>): Promise<T> {
    if (!unitNo) this.answers.clear();
    // Without a pause where there is nothing to wait for: others would go meanwhile.
    if (this.answers.has('')) await this.answers.get('');
    if (unitNo && this.answers.has(unitNo)) await this.answers.get(unitNo);
    // Once the password is known to be right, a refusal concerns the unit only.
    const subject = unitNo && this.answers.has('') ? unitNo : '';
    const answer = send();
    this.answers.set(subject, answer);
    try {
      await answer;
      if (!unitNo) this.refusal = undefined;
    } catch (error) {
      if (!isAnsweredWith(error, 400, 401)) this.forget(subject, answer);
      else if (!unitNo) this.refusal = (error as Error).message;
      throw error;
    }
    return answer;
  }

  /** A lost answer says nothing. */
  private forget(subject: string, answer: Promise<unknown>) {
    if (this.answers.get(subject) === answer) this.answers.delete(subject);
  }
}
