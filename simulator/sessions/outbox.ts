import type { Clock } from '../clock/clock';

export interface SentNote {
  readonly time: number;
  readonly userId: string;
  readonly subject: string;
  readonly text: string;
}

const KEPT = 200;

/** Codes and mails, which are shown on the control page instead of being sent. */
export class Outbox {
  private readonly notes: SentNote[] = [];

  constructor(private readonly clock: Clock) {}

  send(userId: string, subject: string, text: string): void {
    this.notes.push({ time: this.clock.now(), userId, subject, text });
    if (this.notes.length > KEPT) this.notes.shift();
  }

  list(userId?: string): readonly SentNote[] {
    return this.notes.filter(note => userId === undefined || note.userId === userId);
  }
}
