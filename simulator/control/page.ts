/*
 * Serves the static files of the control page and the state that it shows. Each entry of `FILES`
 * becomes a GET route, and `/state` gathers the clock, lines, codes and messages anew for each
 * request.
 */
import { readFileSync } from 'node:fs';
import type { Routes } from '../server/routes';
import type { ControlParts } from './command';

const FILES = {
  '/': ['control.html', 'text/html'],
  '/control.js': ['control.js', 'text/javascript'],
  '/control.css': ['control.css', 'text/css'],
} as const;

/**
 * Everything is forbidden first, then scripts, styles and requests of the same origin are allowed.
 * `connect-src` is what lets the page fetch its state and send commands.
 */
const POLICY = "default-src 'none'; script-src 'self'; style-src 'self'; connect-src 'self'; frame-ancestors 'none'";

/** The page with the same switches, and what it shows: users, messages, codes. */
export function registerControlPage(routes: Routes, parts: ControlParts): void {
  for (const [path, [file, type]] of Object.entries(FILES)) {
    routes.http({
      method: 'GET',
      path,
      answer: request => {
        if (request.path !== path) return { status: 404 };
        const headers = { 'Content-Type': `${type}; charset=utf-8`, 'Content-Security-Policy': POLICY };
        // The file is found relative to this module, not to the working directory, and read on
        // each request, so edits show without a restart.
        return { body: readFileSync(new URL(`page/${file}`, import.meta.url)), headers };
      },
    });
  }
  routes.http({ method: 'GET', path: '/state', answer: () => ({ body: pageState(parts) }) });
}

function pageState({ world, lines, messages }: ControlParts): unknown {
  // Codes of all environments end up in one list, each marked with the name of its environment.
  const { clock, environments } = world();
  return {
    time: clock.now(),
    isRunning: clock.isRunning,
    lines: lines().map(({ userId, channel }) => ({ userId, channel })),
    codes: environments.flatMap(({ name, access }) =>
      access.outbox
        .list()
        .map(({ time, userId, subject, text }) => ({ time, userId, subject, text, environment: name })),
    ),
    messages: messages(),
  };
}
