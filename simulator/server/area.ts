import type { IncomingMessage } from 'node:http';
import type { Faults } from './faults';
import type { Routes } from './routes';

/** Everything below one path prefix: an environment, or the control commands. */
export interface Area {
  /** "" for the whole server, else `/demo`. */
  readonly prefix: string;
  readonly routes: Routes;
  readonly faults: Faults;
  /** Turns away who must not enter; everybody may when left out. */
  readonly admits?: (request: IncomingMessage) => boolean;
}

/** Finds the area of a path and the path inside it. The longest prefix wins. */
export function findArea(areas: readonly Area[], path: string): { area: Area; path: string } | undefined {
  const area = areas
    .filter(({ prefix }) => path === prefix || path.startsWith(`${prefix}/`))
    .sort((one, other) => other.prefix.length - one.prefix.length)[0];
  return area && { area, path: path.slice(area.prefix.length) || '/' };
}
