import { clock, type Socket } from '../../src/engine/index.ts';

const nothing = (): void => {};

/** The network between client and server. */
export interface Line {
  /** Milliseconds that a message takes each way. */
  delay: number;
  /** No message arrives before this time, as in a tunnel. */
  blockedUntil?: number;
  /** The number of messages that are under way. */
  load?: number;
}

/** One end of a connection in memory. All its events are tasks of the clock. */
class End implements Socket {
  onOpen = nothing;
  onMessage: Socket['onMessage'] = nothing;
  onError: Socket['onError'] = nothing;
  onClose = nothing;
  other?: End;
  #isOpen = true;

  constructor(readonly line: Line = { delay: 0 }) {}

  /** Runs something unless the connection is closed by then. */
  later(happen: () => void): void {
    const { line } = this;
    line.load = (line.load ?? 0) + 1;
    clock.after(Math.max(line.delay, (line.blockedUntil ?? 0) - clock.now), () => {
      line.load = (line.load ?? 0) - 1;
      if (this.#isOpen) happen();
    });
  }

  send(bytes: Uint8Array): void {
    if (this.#isOpen) this.other?.later(() => this.other?.onMessage(bytes));
  }

  /** Both ends hear of it after all earlier messages. */
  close(): void {
    for (const end of [this, this.other])
      end?.later(() => {
        end.#isOpen = false;
        end.onClose();
      });
  }
}

/** The two ends of an open connection. */
export function socketPair(line?: Line): [client: End, server: End] {
  const [client, server] = [new End(line), new End(line)];
  client.other = server;
  server.other = client;
  for (const end of [client, server]) end.later(() => end.onOpen());
  return [client, server];
}

/** The client's end of a refused connection. */
export function refusedSocket(): Socket {
  const client = new End();
  client.later(() => client.onError('refused'));
  client.close();
  return client;
}
