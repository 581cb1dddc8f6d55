import type { Answers, S2CMsgDefine } from './proto.gen.ts';

/**
 * A server message as a manager hears it: the record and its id. Once the id is known, so is the record:
 * `updateInfo(...[record, id]: Heard) { if (id === S2CMsgDefine.S2C_ChangeName) record.name …`
 */
export type Heard<K extends keyof Answers = keyof Answers> = {
  [P in K]: [record: Answers[P], id: S2CMsgDefine[P]];
}[K];
