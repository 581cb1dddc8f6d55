import type { PrivilegeFunctionInfo } from '../../src/net/proto.gen.ts';
import type { Feature } from '../feature.ts';
import type { Role } from '../role.ts';

declare module '../role.ts' {
  interface Role {
    /** What privilege cards grant the player. */
    privileges: PrivilegeFunctionInfo[];
  }
}

/** The kinds of privileges, as messages number them. */
const PRIVILEGE = { places: 3, sale: 4, frame: 6, bubble: 7, refresh: 9, sends: 10, takes: 11 } as const;

/** How much a kind of privilege grants; 0 without one. */
export const lent = ({ privileges }: Role, kind: keyof typeof PRIVILEGE): number =>
  privileges.find(({ function_type }) => function_type === PRIVILEGE[kind])?.function_value ?? 0;

/** Whether a privilege lends the player a look at this time. */
export const lends = ({ privileges }: Role, kind: 'frame' | 'bubble', id: number, now: number): boolean =>
  privileges.some(
    (one) => one.function_type === PRIVILEGE[kind] && one.function_value === id && one.expired_time > now,
  );

export const privileges: Feature = {
  role: () => ({ privileges: [] }),
  updates: { S2C_PrivilegeFunctionInfo: (role) => ({ privilege_function_list: role.privileges }) },
};
