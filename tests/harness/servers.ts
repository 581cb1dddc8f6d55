import './prices.ts';
import { GameServer } from '../../server/host/server.ts';
import type { Row, Store } from '../../server/host/store.ts';
import { answerWeb } from '../../server/host/web.ts';
import { World } from '../../server/host/world.ts';
import type { HttpAnswer, HttpRequest, Socket } from '../../src/engine/index.ts';
import { disturb } from './faults.ts';
import { speakOtherwise } from './otherServer.ts';
import { followRequests } from './promises.ts';
import { type Line, refusedSocket, socketPair } from './sockets.ts';

/** The real servers, in memory. Tests control them: `game.close()`, `game.act('ann', place({ level: 7 }))`. */
export class TestServers {
  /** The rows that would be on the disk. */
  readonly rows = new Map<string, Row>();
  saves = 0;
  /** The disk is full. */
  isFull = false;
  /** The game server behaves as somebody else's may. */
  isOther = false;
  /** The network between clients and servers. */
  readonly line: Line = { delay: 0 };
  game = this.#start();

  /** Ends the servers without a save, and starts new ones. */
  restart(): void {
    this.game.close();
    this.game = this.#start();
  }

  connect(): Socket {
    if (!this.game.takesCalls) return refusedSocket();
    const [client, server] = socketPair(this.line);
    disturb(client, server);
    if (this.isOther) speakOtherwise(server);
    this.game.connect(server);
    followRequests(client, server);
    return client;
  }

  async answer({ url, body }: HttpRequest): Promise<HttpAnswer> {
    return { ...answerWeb(this.game.world, url, body), headers: {} };
  }

  #start(): GameServer {
    const store: Store = {
      read: (kind) => [...this.rows.values()].filter((row) => row.kind === kind),
      write: (rows) => {
        if (this.isFull) throw new Error('the disk is full');
        this.saves++;
        for (const row of rows) this.rows.set(`${row.kind} ${row.id}`, row);
      },
    };
    return new GameServer(new World(store));
  }
}
