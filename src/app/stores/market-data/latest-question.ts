import { computed, signal, untracked } from '@angular/core';
import { AnswerState, AskedOnce } from './asked-once';
import { resetWithUserOrLanguage } from './content-reset';

interface Numbered<Question> {
  readonly question: Question;
  readonly token: string;
}

/**
 * Questions to the back end of which each replaces the one before: by other rules, for another page, or once more.
 * Whatever comes late or out of order, only the latest one is answered.
 */
export class LatestQuestion<Question> {
  private readonly latest = signal<Numbered<Question> | undefined>(undefined);
  private readonly answers = new AskedOnce({
    key: ({ token }: Numbered<Question>) => token,
    create: ({ question }) => question,
    ask: ({ question }, token) => {
      this.send(question, token);
    },
  });
  private numberOfQuestions = 0;

  /** For `<app-data-state>` and grids; "awaited" also before anybody has asked. */
  readonly state = computed((): AnswerState => {
    const latest = this.latest();
    return latest ? this.answers.stateOf(latest) : 'awaited';
  });

  /** The request carries the token, or its answer isn't known. */
  constructor(private readonly send: (question: Question, token: string) => void) {
    resetWithUserOrLanguage(() => {
      this.latest.set(undefined);
    });
  }

  /** Returns the token that the answer will have. */
  ask(question: Question): string {
    const former = untracked(this.latest);
    if (former) this.answers.forget(former);
    const latest = { question, token: String(++this.numberOfQuestions) };
    this.latest.set(latest);
    this.answers.get(latest);
    return latest.token;
  }

  /** After a failure, or when no answer has come. */
  askAgain(): void {
    const latest = untracked(this.latest);
    if (latest) this.ask(latest.question);
  }

  isLatest(token: string | undefined): boolean {
    return token !== undefined && token === untracked(this.latest)?.token;
  }

  /** Uses what the back end has found, unless something else has been asked for meanwhile. */
  take(token: string | undefined, status: number | undefined, use: (question: Question) => void): void {
    if (token !== undefined) this.answers.take(token, status, use);
  }
}
