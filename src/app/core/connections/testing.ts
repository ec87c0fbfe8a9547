import { Socket, SocketFactory } from '../platform/browser';

/** A socket whose other side is the test. */
export class FakeSocket {
  readyState = 0;
  readonly sent: string[] = [];
  closeCode: number | undefined;

  onopen: (() => void) | null = null;
  onmessage: ((event: { readonly data: string }) => void) | null = null;
  onclose: (() => void) | null = null;

  constructor(readonly address: string) {}

  accept(): void {
    this.readyState = 1;
    this.onopen?.();
  }

  receive(data: string): void {
    this.onmessage?.({ data });
  }

  /** The line breaks, or can't be opened. */
  drop(): void {
    this.readyState = 3;
    this.onclose?.();
  }

  send(text: string): void {
    this.sent.push(text);
  }

  close(code?: number): void {
    this.readyState = 3;
    this.closeCode = code;
  }
}

/** Keeps every socket that was opened, newest last. */
export class FakeSockets {
  readonly all: FakeSocket[] = [];

  readonly open: SocketFactory = address => {
    const socket = new FakeSocket(address);
    this.all.push(socket);
    return socket as unknown as Socket;
  };

  get last(): FakeSocket {
    const socket = this.all.at(-1);
    if (!socket) throw new Error('No socket was opened');
    return socket;
  }
}
