import type { Line } from '../server/line';
import type { LiveEnvironment, World } from '../world';
import { CommandBody, CommandError } from './body';
import type { LoggedMessage } from './message-log';

/** What the commands work on. */
export interface ControlParts {
  /** The world of this moment: `reset` replaces it. */
  readonly world: () => World;
  readonly lines: () => readonly Line[];
  readonly messages: () => readonly LoggedMessage[];
  readonly reset: (seed?: number) => Promise<void>;
  /** Or as usual, on lines that open from now on. */
  readonly speakTersely: (tersely: boolean) => void;
}

/** Carries out a command. What it gives is the answer; a `CommandError` tells what is wrong with the body. */
export type Command = (body: CommandBody, parts: ControlParts) => unknown;

/** The environment that the body names, the live one without a name. */
export function environmentOf(body: CommandBody, { world }: ControlParts): LiveEnvironment {
  const name = body.optionalText('environment') ?? 'live';
  const environment = world().environments.find(candidate => candidate.name === name);
  if (!environment) throw new CommandError(`There is no environment "${name}"`);
  return environment;
}

/** The id of the user whose login name the body holds. */
export function userIdOf(body: CommandBody, { access }: LiveEnvironment): string {
  const name = body.text('user');
  const user = access.users.byLoginName(name) ?? access.users.byId(name);
  if (!user) throw new CommandError(`There is no user "${name}"`);
  return user.userId;
}
