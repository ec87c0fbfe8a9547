import { Socket } from '../platform/browser';

/** What a socket tells its owner. */
export interface SocketListener {
  opened(): void;
  received(text: string): void;
  lost(): void;
}

const OPEN = 1;
/** Any other code leaves the session on the server alive. */
const NORMAL_CLOSURE = 1000;

/** A socket as a stream of texts in both directions: `next` sends one, and the listener gets what arrives. */
export class SocketStream {
  constructor(
    private readonly socket: Socket,
    listener: SocketListener,
  ) {
    socket.onopen = () => {
      listener.opened();
    };
    socket.onmessage = ({ data }) => {
      if (typeof data === 'string') listener.received(data);
    };
    socket.onclose = () => {
      listener.lost();
    };
  }

  get isOpen(): boolean {
    return this.socket.readyState === OPEN;
  }

  next(text: string): void {
    this.socket.send(text);
  }

  /** Closes the socket; its listener hears nothing more. */
  complete(code = NORMAL_CLOSURE): void {
    this.socket.onopen = this.socket.onmessage = this.socket.onclose = null;
    this.socket.close(code);
  }
}
