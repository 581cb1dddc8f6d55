import { decode, encode } from '../src/net/codec.ts';
import type { Answers } from '../src/net/proto.gen.ts';

export interface Message {
  readonly name: keyof Answers;
  readonly body: Uint8Array;
}

/** Fields that are left out arrive as 0, false or empty. */
export const message = <K extends keyof Answers>(name: K, record: Partial<Answers[K]> = {}): Message => ({
  name,
  body: encode(name, record),
});

/** A message, or a record in one, of which only some fields are given. */
export const whole = <T extends object>(name: string, fields: Partial<T> = {}): T =>
  decode(name as never, encode(name as never, fields));
