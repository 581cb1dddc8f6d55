import { readFile } from 'node:fs/promises';
import { GameServer } from '../../server/server.ts';
import { newGame } from '../../src/core/game.ts';
import { clock, device, frames, type Socket, stage } from '../../src/engine/index.ts';
import { C2SMsgDefine } from '../../src/net/proto.gen.ts';
import { TestTime } from './time.ts';
import '../../src/core/AccessHandler.ts';
import '../../src/core/TTSManager.ts';
import '../../src/net/SenderService.ts';
import '../../src/net/WebSocketManager.ts';
import { InitCtrl } from '../../src/panels/load/InitCtrl.ts';

const requestName = Object.fromEntries(Object.entries(C2SMsgDefine).map(([name, id]) => [id, name]));

/** Plays the real client, without a screen, against the real server. */
export class Player {
  readonly time = new TestTime();
  readonly #server = new GameServer();
  #heard: string[] = [];
  #sent: string[] = [];

  static async blind(): Promise<Player> {
    const player = new Player();
    await new InitCtrl().open();
    return player;
  }

  private constructor() {
    clock.use(this.time);
    newGame();
    stage.reset();
    frames.reset();
    Object.assign(device, {
      read: (url: string) => readFile(url).catch(() => undefined),
      speech: { speak: (text: string) => this.#heard.push(text), cancel() {} },
      connect: () => this.#connect(),
    });
  }

  heard(): string {
    return this.#heard.splice(0).join('\n');
  }

  sent(): string[] {
    return this.#sent.splice(0);
  }

  async swipeRight(): Promise<void> {
    stage.touch('down', 1, 200, 700);
    await this.time.advance(100);
    stage.touch('move', 1, 400, 700);
    stage.touch('up', 1, 400, 700);
    await this.time.advance(100);
  }

  async doubleTap(): Promise<void> {
    for (let tap = 0; tap < 2; tap++) {
      stage.touch('down', 1, 200, 700);
      stage.touch('up', 1, 200, 700);
      await this.time.advance(100);
    }
  }

  #connect(): Socket {
    const socket: Socket = {
      onOpen() {},
      onMessage() {},
      onError() {},
      onClose() {},
      close() {},
      send: (frame) => {
        this.#sent.push(requestName[new DataView(frame.buffer).getUint32(0)] as string);
        const link = { send: (answer: Uint8Array) => clock.after(0, () => socket.onMessage(answer)), close() {} };
        clock.after(0, () => this.#server.receive(frame, link));
      },
    };
    clock.after(0, () => socket.onOpen());
    return socket;
  }
}
