import { decode, encode } from '../../src/net/codec.ts';
import type { Heard } from '../../src/net/heard.ts';
import { type Answers, S2CMsgDefine } from '../../src/net/proto.gen.ts';

/** A server message as it reaches a manager; what the test leaves out is 0, false or empty, as on the wire. */
export const heard = <K extends keyof Answers>(name: K, record: object = {}): Heard<K> =>
  [decode(name, encode(name, record)), S2CMsgDefine[name]] as unknown as Heard<K>;
