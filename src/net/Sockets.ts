import { device, type Socket } from '../engine/index.ts';

export interface Address {
  readonly host: string;
  readonly port: number;
  readonly secure: boolean;
}

/** Hears of the sockets. */
interface Listener {
  onOpen(): void;
  onMessage(frame: Uint8Array): void;
  onError(reason: unknown): void;
  onClose(): void;
}

const nothing = (): void => {};

/**
 * The open socket, and those that are still connecting: on a slow connection that takes longer than the pause between
 * two attempts.
 */
export class Sockets {
  readonly #all = new Set<Socket>();
  #open?: Socket;

  constructor(private readonly listener: Listener) {}

  call({ host, port, secure }: Address): void {
    console.log('WebSocket connecting to:', host, port);
    const socket = device.connect(`ws${secure ? 's' : ''}://${host}:${port}/ws`);
    this.#all.add(socket);
    socket.onOpen = () => {
      this.hangUp(socket);
      this.#open = socket;
      this.listener.onOpen();
    };
    socket.onMessage = (frame) => this.listener.onMessage(frame);
    socket.onError = (reason) => this.listener.onError(reason);
    socket.onClose = () => {
      this.#all.delete(socket);
      this.listener.onClose();
    };
  }

  send(frame: Uint8Array): void {
    this.#open?.send(frame);
  }

  /** Closes all sockets but one. They report nothing any more, not even that they close. */
  hangUp(except?: Socket): void {
    for (const socket of this.#all) {
      if (socket === except) continue;
      Object.assign(socket, { onOpen: nothing, onMessage: nothing, onError: nothing, onClose: nothing });
      socket.close();
      this.#all.delete(socket);
    }
  }
}
