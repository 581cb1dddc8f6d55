import type { S2C_RoleDecorationInfo, S2C_RoleInfoResponse } from '../../src/net/proto.gen.ts';
import type { Counts } from './counts.ts';

/** The end of things that a player keeps for ever. */
export const FOR_GOOD = -1;

/** The frame and the chat bubble that everybody has. */
export const PLAIN_FRAME = 401;
export const PLAIN_BUBBLE = 501;

/**
 * All data of a player on one game server, mostly in the form of the messages. Each feature declares its part beside
 * its code: `declare module '../turn/role.ts' { interface Role { mails: Mail[] } }`.
 */
export interface Role {
  info: S2C_RoleInfoResponse;
  looks: S2C_RoleDecorationInfo;
  /** Energy is one of them. */
  currencies: Counts;
  items: Counts;
}
