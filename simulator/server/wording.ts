import type { HttpAnswer, SocketChannel } from './routes';

/** How the brokerage words what it tells: the facts stay the same, whatever their form. */
export interface Wording {
  /** The frames that leave in place of this one. */
  frames(channel: SocketChannel, frame: string): readonly string[];
  /** The answer that leaves in place of this one; the path is that of its request. */
  answer(path: string, answer: HttpAnswer): HttpAnswer;
}
