import { decode, encode } from '../../src/net/codec.ts';
import type { Answers } from '../../src/net/proto.gen.ts';

export interface Message {
  readonly name: keyof Answers;
  readonly body: Uint8Array;
}

/** Makes a message. Missing fields are 0, false or empty. */
export const message = <K extends keyof Answers>(name: K, record: Partial<Answers[K]> = {}): Message => ({
  name,
  body: encode(name, record),
});

/** Makes a record of a message from some of its fields. */
export const whole = <T extends object>(name: string, fields: Partial<T> = {}): T =>
  decode(name as never, encode(name as never, fields));
