import { WritableSignal, signal } from '@angular/core';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { resetWithUserOrLanguage } from './content-reset';

/** What has become of a question to the back end. */
export type AnswerState = 'awaited' | 'there' | 'none' | 'failed';

interface Question<Subject, Entity> {
  readonly key: (subject: Subject) => string;
  readonly create: (subject: Subject) => Entity;
  readonly ask: (subject: Subject, key: string) => void;
}

interface Entry<Entity> {
  readonly entity: Entity;
  readonly state: WritableSignal<AnswerState>;
}

/** Entities that are asked for once each. After a failure the next reader asks again. */
export class AskedOnce<Subject, Entity> {
  private readonly entries = new Map<string, Entry<Entity>>();

  constructor(private readonly question: Question<Subject, Entity>) {
    resetWithUserOrLanguage(() => {
      this.entries.clear();
    });
  }

  get(subject: Subject): Entity {
    const key = this.question.key(subject);
    const known = this.entries.get(key);
    if (known && known.state() !== 'failed') return known.entity;
    const entry = known ?? { entity: this.question.create(subject), state: signal<AnswerState>('awaited') };
    this.entries.set(key, entry);
    entry.state.set('awaited');
    this.question.ask(subject, key);
    return entry.entity;
  }

  /** For templates: waiting, empty and failed then look alike on every screen. */
  stateOf(subject: Subject): AnswerState {
    return this.entries.get(this.question.key(subject))?.state() ?? 'awaited';
  }

  /** Takes an answer; a key that nobody has asked for is left alone. */
  take(key: string, status: number | undefined, fill: (entity: Entity) => void): void {
    const entry = this.entries.get(key);
    if (!entry) return;
    const isFailed = status === Number(PriceAnswerStatus.Failed);
    if (!isFailed) fill(entry.entity);
    entry.state.set(isFailed ? 'failed' : status === Number(PriceAnswerStatus.NoData) ? 'none' : 'there');
  }
}
