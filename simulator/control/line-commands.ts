/*
 * Disturbs the connections and answers of the simulated server on command. Each command first
 * finds the environment, whose `faults` object holds what is planned for answers and broken
 * channels. `drop` and `stall` also act at once on the open lines of one user and channel, which
 * `linesOf` selects.
 */
import type { AnswerFault, Faults } from '../server/faults';
import type { Line } from '../server/line';
import type { SocketChannel } from '../server/routes';
import type { CommandBody } from './body';
import { Command, ControlParts, environmentOf, userIdOf } from './command';

/**
 * `oneOf` lists these names in its error message in this order.
 */
const CHANNELS: readonly SocketChannel[] = ['Trade', 'TradePush', 'Price', 'PriceMeta'];
/** A delay that a user notices, and the time after which a swapped answer comes even if no other one does. */
const DEFAULT_MS = 2000;

/** Lost and silent lines; late, lost, swapped, doubled and refused answers, and how many late ones are still to come. */
export const lineCommands: Readonly<Record<string, Command>> = {
  drop: (body, parts) => {
    const environment = environmentOf(body, parts);
    const userId = userIdOf(body, environment);
    const channel = body.oneOf('channel', CHANNELS);
    // The break is set before the lines are dropped, so that a client that reconnects at once
    // already meets it. Seconds become milliseconds: 20 gives 20,000.
    environment.faults.breakLine(userId, channel, body.number('seconds', 0) * 1000);
    const lines = linesOf(parts, environment.faults, userId, channel);
    for (const line of lines) line.drop();
    // A user without an open line is no error; the count is then 0.
    return { lines: lines.length };
  },
  stall: (body, parts) => {
    const environment = environmentOf(body, parts);
    const channel = body.oneOf('channel', CHANNELS);
    const lines = linesOf(parts, environment.faults, userIdOf(body, environment), channel);
    const ms = body.number('seconds') * 1000;
    for (const line of lines) line.stall(ms);
    return { lines: lines.length };
  },
  delay: (body, parts) => plan('delay', body, parts),
  lose: (body, parts) => plan('lose', body, parts),
  reorder: (body, parts) => plan('reorder', body, parts),
  overtake: (body, parts) => plan('overtake', body, parts),
  repeat: (body, parts) => plan('repeat', body, parts),
  late: (body, parts) => ({ answers: environmentOf(body, parts).faults.lateAnswers }),
  refuse: (body, parts) => {
    const reason = body.optionalText('reason') ?? 'Refused by the control page';
    environmentOf(body, parts).faults.refuse(body.text('type'), body.number('times', 1), reason);
  },
};

function plan(kind: AnswerFault, body: CommandBody, parts: ControlParts): void {
  const { faults } = environmentOf(body, parts);
  // The time is passed for each kind, even for `lose`, whose form on the control page has no `ms`.
  faults.plan(body.text('type'), kind, body.number('times', 1), body.number('ms', DEFAULT_MS));
}

function linesOf({ lines }: ControlParts, faults: Faults, userId: string, channel: SocketChannel): readonly Line[] {
  // The identity of the `faults` object ties a line to its environment, so lines of the same user
  // in another environment are left alone.
  return lines().filter(line => line.faults === faults && line.userId === userId && line.channel === channel);
}
