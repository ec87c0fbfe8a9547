import type { IncomingMessage } from 'node:http';
import { isLocal } from '../server/origins';

const LOOPBACK = new Set(['127.0.0.1', '::1', '::ffff:127.0.0.1']);

/**
 * Admits programs on this machine and the control page itself. Another site in the same browser is turned away by its
 * origin, and one whose name was made to point here by the name.
 */
export function isFromThisMachine(request: IncomingMessage): boolean {
  const { host = '', origin } = request.headers;
  const isOwnPage = origin === undefined || origin === `http://${host}` || origin === `https://${host}`;
  return LOOPBACK.has(request.socket.remoteAddress ?? '') && isLocal(`http://${host}`) && isOwnPage;
}
