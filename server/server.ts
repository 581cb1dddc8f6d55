import { decode, encode } from '../src/net/codec.ts';
import { C2SMsgDefine, type Requests, S2CMsgDefine } from '../src/net/proto.gen.ts';

const requestName = Object.fromEntries(Object.entries(C2SMsgDefine).map(([name, id]) => [id, name]));

/** The server's end of a connection. */
export interface Link {
  send(frame: Uint8Array): void;
  close(): void;
}

type Answer<K extends keyof Requests> = (request: Requests[K], send: Send) => void;
type Send = (name: keyof typeof S2CMsgDefine, record: object) => void;

const answers: { [K in keyof Requests]?: Answer<K> } = {
  C2S_HeartbeatRequest: (_, send) => send('S2C_HeartbeatResponse', { stime: Math.floor(Date.now() / 1000) }),
};

/** The game server: what arrives on a link is answered by the rules of the game. */
export class GameServer {
  receive(frame: Uint8Array, link: Link): void {
    const id = new DataView(frame.buffer, frame.byteOffset).getUint32(0);
    const name = requestName[id] as keyof Requests;
    const answer = answers[name] as Answer<never> | undefined;
    answer?.(decode(name, frame.subarray(4)) as never, (answerName, record) => {
      const body = encode(answerName, record);
      const out = new Uint8Array(4 + body.length);
      out[0] = S2CMsgDefine[answerName];
      out.set(body, 4);
      link.send(out);
    });
  }
}
