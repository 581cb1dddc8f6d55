import type { Answers } from '../../src/net/proto.gen.ts';
import { careerStats } from '../features/careers.ts';
import { checkName } from '../rules/names.ts';
import { type Message, message } from '../turn/messages.ts';
import type { Role } from '../turn/role.ts';
import type { Shelf } from '../turn/shelf.ts';
import type { Answering } from '../turn/turn.ts';
import type { Account } from './account.ts';

/** A request without a role, which changes nothing. */
export class Visit {
  readonly messages: Message[] = [];

  constructor(
    /** The server's time in seconds. */
    readonly now: number,
    private readonly people: Shelf<number, Role>,
    private readonly account?: Account,
  ) {}

  get roles(): readonly Role[] {
    return this.people.all;
  }

  get isInChina(): boolean {
    return !!this.account?.isInChina;
  }

  /** Before the account is known, the role may be anybody's. */
  readonly mayOwn = (role: Role): boolean => !this.account || this.account.roles.includes(role.info.role_id);

  readonly send = <K extends keyof Answers>(name: K, record?: Partial<Answers[K]>): void => {
    this.messages.push(message(name, record));
  };
}

/** Requests that need no role. */
export const visitors: Answering<Visit> = {
  C2S_HeartbeatRequest: ({ now, send }) => send('S2C_HeartbeatResponse', { stime: now }),

  C2S_CheckName: (visit, { name }) => visit.send('S2C_CheckName', { code: checkName(name, visit) }),

  C2S_GetProfessionStats: ({ roles, send }) => send('S2C_GetProfessionStats', { stats_list: careerStats(roles) }),
};
