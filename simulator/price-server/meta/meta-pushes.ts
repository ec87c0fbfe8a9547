import type { ClientSocket } from '../../server/routes';

/** Sends messages that nobody asked for to every reference-data socket of a customer. */
export class MetaPushes {
  private readonly userBySocket = new Map<ClientSocket, string>();

  add(userId: string, socket: ClientSocket): void {
    this.userBySocket.set(socket, userId);
  }

  remove(socket: ClientSocket): void {
    this.userBySocket.delete(socket);
  }

  send(userId: string, type: number, message: Readonly<Record<string, unknown>>): void {
    const text = JSON.stringify({ MT: type, ...message });
    for (const [socket, owner] of this.userBySocket) if (owner === userId) socket.send(text, String(type));
  }
}
