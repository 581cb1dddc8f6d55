import { game, service } from '../core/game.ts';
import { clock, device, type Socket, stage } from '../engine/index.ts';
import { decode, encode } from './codec.ts';
import { C2SMsgDefine, S2CMsgDefine } from './proto.gen.ts';

const requestName = Object.fromEntries(Object.entries(C2SMsgDefine).map(([name, id]) => [id, name]));
const answerName = Object.fromEntries(Object.entries(S2CMsgDefine).map(([name, id]) => [id, name]));

/** The client's one connection to the game server. */
export class WebSocketManager {
  #socket?: Socket;

  StartConnect(host: string, port: number, connected: () => void, secure = false): void {
    const socket = device.connect(`ws${secure ? 's' : ''}://${host}:${port}/ws`);
    this.#socket = socket;
    socket.onOpen = () => {
      game.SenderService.C2S_HeartbeatRequest({ serial_num: 0, ctime: Math.floor(clock.now / 1000) });
      connected();
    };
    socket.onMessage = (bytes) => {
      const msgId = bytes[0] as number;
      stage.raise(String(msgId), { msgId, data: decode(answerName[msgId] as string, bytes.subarray(4)) });
    };
  }

  sendProto(id: number, record: object): void {
    const body = encode(requestName[id] as string, record);
    const frame = new Uint8Array(4 + body.length);
    new DataView(frame.buffer).setUint32(0, id);
    frame.set(body, 4);
    this.#socket?.send(frame);
  }
}

declare module '../core/game.ts' {
  interface Game {
    WebSocketManager: WebSocketManager;
  }
}
service('WebSocketManager', () => new WebSocketManager());
