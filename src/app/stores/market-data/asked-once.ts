import { WritableSignal, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, Subject, filter, map, startWith } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { isFailedStatus, isGoodStatus } from '@protocol/price/answer';
import { TimeIntervals } from '@app/config/time-intervals';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LiveEntity } from '@app/core/live/live-entity';
import { CLOCK } from '@app/core/platform/browser';
import { resetWithUserOrLanguage } from './content-reset';

/** Screens offer another try after `SpinnerTimeout`; some of them have waited a moment before they asked. */
const PATIENCE_MS = TimeIntervals.SpinnerTimeout - TimeIntervals.OneSecond;

/** What has become of a question to the back end; "awaited" also before anybody has asked. */
export type AnswerState = 'awaited' | 'there' | 'none' | 'failed';

interface Question<Topic, Entity, Part extends string> {
  readonly key: (topic: Topic) => string;
  readonly create: (topic: Topic) => Entity;
  /** Sends the request; `parts` are those that `get` has named, less what was asked for before. */
  readonly ask: (topic: Topic, key: string, parts: readonly Part[]) => void;
  /** For what grows old: whoever wants it as late as this has it asked for again. It stays until the answer. */
  readonly keepMs?: number;
}

interface Entry<Topic, Entity, Part extends string> {
  topic: Topic;
  readonly entity: Entity;
  readonly parts: Set<Part>;
  askedAt: number;
  failedAt: number;
  /** What is there was asked for again, and counts until there is something newer. */
  isRenewed?: boolean;
}

/**
 * Entities that are asked for once each. After a failure, or when no answer has come, they are asked for again: at once
 * when the line is back, else by whoever wants them next.
 */
export class AskedOnce<Topic, Entity, Part extends string = never> {
  private readonly clock = inject(CLOCK);
  private readonly frameBatch = inject(FrameBatch);
  private readonly entries = new Map<string, Entry<Topic, Entity, Part>>();
  /** These outlive their entries: a screen that watches one goes on with the next user's or language's. */
  private readonly states = new Map<string, WritableSignal<AnswerState>>();
  private readonly answered = new Subject<string>();

  constructor(private readonly question: Question<Topic, Entity, Part>) {
    inject(AcceptedLogins)
      .on(Channels.PriceMeta)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.askForMissing();
      });
    resetWithUserOrLanguage(() => {
      this.clear();
    });
  }

  /** The entity, at once; its data is asked for unless that has been done. Templates may call it. */
  get(topic: Topic, parts: readonly Part[] = []): Entity {
    return untracked(() => {
      const key = this.question.key(topic);
      const entry = this.entries.get(key) ?? {
        topic,
        entity: this.question.create(topic),
        parts: new Set<Part>(),
        askedAt: -Infinity,
        failedAt: -Infinity,
      };
      entry.topic = topic;
      const missing = parts.filter(part => !entry.parts.has(part));
      for (const part of missing) entry.parts.add(part);
      this.entries.set(key, entry);
      if (this.isMissing(key, entry)) this.ask(key, entry, [...entry.parts]);
      else if (missing.length) this.ask(key, entry, missing);
      return entry.entity;
    });
  }

  /** Asks again for what has been there for so long. Who shows it keeps it until there is an answer with data. */
  renew(topic: Topic, ageMs: number): void {
    const key = this.question.key(topic);
    const entry = this.entries.get(key);
    if (!entry || untracked(this.stateAt(key)) !== 'there' || this.clock.now() - entry.askedAt < ageMs) return;
    Object.assign(entry, { askedAt: this.clock.now(), isRenewed: true });
    this.question.ask(topic, key, [...entry.parts]);
  }

  /** For whoever asks many times a second: a back end that fails is left alone for some seconds. */
  getPatiently(topic: Topic, parts?: readonly Part[]): Entity {
    const entry = this.entries.get(this.question.key(topic));
    const hasJustFailed = entry && this.clock.now() - entry.failedAt < TimeIntervals.TenSeconds;
    return hasJustFailed ? entry.entity : this.get(topic, parts);
  }

  /** The entity if somebody has asked for it. */
  find(topic: Topic): Entity | undefined {
    return this.entries.get(this.question.key(topic))?.entity;
  }

  /** Whoever wants the entity next, or watches it, gets a new one. */
  forget(topic: Topic): void {
    const key = this.question.key(topic);
    this.entries.delete(key);
    this.states.get(key)?.set('awaited');
  }

  /** Redraws the calling template when it changes. */
  stateOf(topic: Topic): AnswerState {
    return this.stateAt(this.question.key(topic))();
  }

  /** For streams: true with each answer, for late subscribers at once; false after a failure. */
  isAnswered$(topic: Topic): Observable<boolean> {
    const key = this.question.key(topic);
    const isAnswered = () => ['there', 'none'].includes(untracked(this.stateAt(key)));
    return this.answered.pipe(
      filter(answeredKey => answeredKey === key),
      startWith(key),
      map(isAnswered),
    );
  }

  /** Takes an answer and wakes who reads the entity; a key that nobody has asked for is left alone. */
  take(key: string, status: number | undefined, fill: (entity: Entity) => void): void {
    const entry = this.entries.get(key);
    if (!entry) return;
    const state = stateAfter(status);
    const { isRenewed } = entry;
    entry.isRenewed = false;
    if (state === 'failed' && isRenewed) return;
    if (state === 'failed') entry.failedAt = this.clock.now();
    else this.fill(entry.entity, fill);
    this.stateAt(key).set(state);
    this.answered.next(key);
  }

  /** Its data has come along with the answer to another question. */
  settle(topic: Topic): void {
    const key = this.question.key(topic);
    if (this.entries.has(key) && this.stateAt(key)() === 'there') return;
    const entity = this.entries.get(key)?.entity ?? this.question.create(topic);
    this.entries.set(key, { topic, entity, parts: new Set(), askedAt: this.clock.now(), failedAt: -Infinity });
    this.stateAt(key).set('there');
    this.answered.next(key);
  }

  /** Takes an answer without data that doesn't say whose it is: it may be that of anyone who waits. */
  takeUnnamed(status: number | undefined): void {
    for (const [key] of this.entriesIn('awaited')) this.take(key, status, () => undefined);
  }

  clear(): void {
    this.entries.clear();
    for (const state of this.states.values()) state.set('awaited');
  }

  private fill(entity: Entity, fill: (entity: Entity) => void): void {
    fill(entity);
    if (!(entity instanceof LiveEntity)) return;
    entity.wake(); // together with the state, or screens would say for a frame that there is nothing
    this.frameBatch.add(entity);
  }

  private ask(key: string, entry: Entry<Topic, Entity, Part>, parts: readonly Part[]): void {
    Object.assign(entry, { askedAt: this.clock.now(), isRenewed: false });
    this.stateAt(key).set('awaited');
    this.question.ask(entry.topic, key, parts);
  }

  /** It has never been asked for, or in vain, or has grown old. */
  private isMissing(key: string, { askedAt }: Entry<Topic, Entity, Part>): boolean {
    const { keepMs = Infinity } = this.question;
    const [state, ageMs] = [this.stateAt(key)(), this.clock.now() - askedAt];
    return state === 'failed' || ageMs >= (state === 'awaited' ? PATIENCE_MS : keepMs);
  }

  /** What was under way when the line broke never comes; what has failed may be there now. */
  private askForMissing(): void {
    for (const [key, entry] of this.entriesIn('awaited', 'failed')) this.ask(key, entry, [...entry.parts]);
  }

  private entriesIn(...states: readonly AnswerState[]): [string, Entry<Topic, Entity, Part>][] {
    return [...this.entries].filter(([key]) => states.includes(this.stateAt(key)()));
  }

  private stateAt(key: string): WritableSignal<AnswerState> {
    const known = this.states.get(key);
    if (known) return known;
    const state = signal<AnswerState>('awaited');
    this.states.set(key, state);
    return state;
  }
}

function stateAfter(status: number | undefined): AnswerState {
  if (isGoodStatus(status)) return 'there';
  return isFailedStatus(status) ? 'failed' : 'none';
}
