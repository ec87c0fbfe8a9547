import { setTimeout as pause } from 'node:timers/promises';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { PRICE_PULSE } from '@protocol/price/request';
import { WebSocket, WebSocketServer } from 'ws';
import { Market } from './market';

const STEP_MS = 2;

/** A price back end that sends as fast as it is told. It knows just enough of the protocol to be logged in to. */
export class Feed {
  private readonly server: WebSocketServer;
  private readonly subscribers = new Set<WebSocket>();

  constructor(
    readonly port: number,
    readonly market: Market,
  ) {
    this.server = new WebSocketServer({ port, host: '127.0.0.1' });
    this.server.on('connection', socket => this.serve(socket));
  }

  /** The address at which a page shows this feed. */
  pageAddress(site: string, page: string): string {
    return `${site}/?page=${page}&feed=ws://127.0.0.1:${this.port}/price&symbols=${this.market.keys.join(',')}`;
  }

  /** Sends at a steady rate for a while and returns how many ticks left. */
  async run(ticksPerSecond: number, seconds: number): Promise<number> {
    const startedMs = performance.now();
    let sent = 0;
    for (let elapsedMs = 0; elapsedMs < seconds * 1000; elapsedMs = performance.now() - startedMs) {
      for (const due = (elapsedMs / 1000) * ticksPerSecond; sent < due; sent++) this.send(this.market.next());
      await pause(STEP_MS);
    }
    return sent;
  }

  close(): void {
    for (const socket of this.server.clients) socket.terminate();
    this.server.close();
  }

  private send(frame: string): void {
    for (const socket of this.subscribers) socket.send(frame);
  }

  private serve(socket: WebSocket): void {
    socket.on('close', () => this.subscribers.delete(socket));
    socket.on('message', (data: Buffer) => {
      const text = data.toString();
      const { MT: type } = JSON.parse(text) as { MT: number };
      if (text === PRICE_PULSE) socket.send(PRICE_PULSE);
      else if (type === Number(PriceMessageTypes.Login)) socket.send('{"MT":1,"STS":1,"22":"S-1"}');
      else this.subscribe(socket);
    });
  }

  private subscribe(socket: WebSocket): void {
    for (const frame of this.market.snapshots()) socket.send(frame);
    this.subscribers.add(socket);
  }
}
