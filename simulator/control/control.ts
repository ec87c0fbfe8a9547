/*
 * Offers each control command as a POST route and turns its outcome into an HTTP answer. The
 * tables of commands are merged by name, and `run` parses the body, awaits the command and answers
 * with its result. Commands reach the brokerage through the `ControlParts` handed in.
 */
import type { HttpAnswer, HttpRequest, Routes } from '../server/routes';
import { CommandBody, CommandError } from './body';
import type { Command, ControlParts } from './command';
import { lineCommands } from './line-commands';
import { marketCommands } from './market-commands';
import { registerControlPage } from './page';
import { readCommand } from './read-command';
import { userCommands } from './user-commands';

/** Switches for tests and for the control page: `POST /control/<command>` with a JSON body. */
export function registerControl(routes: Routes, parts: ControlParts): void {
  // If two tables held the same name, the later one would win.
  const commands: Readonly<Record<string, Command>> = {
    ...marketCommands,
    ...lineCommands,
    ...userCommands,
    read: readCommand,
    reset: async (body, { reset }) => reset(body.optionalNumber('seed')),
    terse: (body, { speakTersely }) => {
      // An empty body switches terse speech on; only an explicit false switches it off.
      speakTersely(body.flag('on') ?? true);
    },
  };
  for (const [name, command] of Object.entries(commands)) {
    routes.http({ method: 'POST', path: `/${name}`, answer: request => run(command, request, parts) });
  }
  registerControlPage(routes, parts);
}

async function run(command: Command, request: HttpRequest, parts: ControlParts): Promise<HttpAnswer> {
  try {
    // The body is parsed inside the `try`, so malformed JSON also ends as status 400.
    const result = await command(new CommandBody(request.body), parts);
    // Commands that return nothing are answered with `{ done: true }`, while results such as 0 or
    // false are kept.
    return { body: result ?? { done: true } };
  } catch (error) {
    if (error instanceof CommandError) return { status: 400, body: { error: error.message } };
    throw error;
  }
}
