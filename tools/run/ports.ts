import { connect } from 'node:net';

const FIRST = 12_000;
const PER_PROCESS = 100;
const PROCESSES = 180;
let next = 0;

/**
 * A port that nobody listens on, nor is given before it is used: each process has some of its own, below those that the
 * system gives to whoever asks for any.
 */
export async function freePort(): Promise<number> {
  const port = FIRST + (process.pid % PROCESSES) * PER_PROCESS + (next++ % PER_PROCESS);
  return (await isTaken(port)) ? freePort() : port;
}

/** Whether somebody on this machine accepts connections on a port. */
export function isTaken(port: number, host = '127.0.0.1'): Promise<boolean> {
  return new Promise(resolve => {
    const socket = connect(port, host);
    const answer = (taken: boolean) => {
      socket.destroy();
      resolve(taken);
    };
    socket.once('connect', () => answer(true)).once('error', () => answer(false));
  });
}
