import type { Heard } from '../../net/heard.ts';
import { S2CMsgDefine } from '../../net/proto.gen.ts';

/** The account service's answer to a player who may come in. */
export interface LoginData {
  readonly result?: number | string;
  readonly platform_id?: number | string;
  readonly account_id?: number | string;
  readonly last_server_id?: number;
  readonly user_server_list?: readonly {
    readonly server_id?: number;
    readonly role_id?: number | string;
    readonly guide_record?: number;
    readonly currency_count?: number;
    readonly image_id?: number;
    readonly npc_id?: number;
    readonly profession?: number;
    readonly role_name?: string;
  }[];
  readonly age?: number;
}

export function accountOf(data: LoginData) {
  const servers: NonNullable<LoginData['user_server_list']> = Array.isArray(data.user_server_list)
    ? data.user_server_list
    : [];
  return {
    platformId: String(data.platform_id ?? ''),
    accountId: data.account_id ?? '',
    /** The server of the last visit; 0 for none. */
    lastServerId: data.last_server_id ?? 0,
    /** The servers on which the account has begun a role. */
    serverList: servers.map((entry) => ({
      id: entry.server_id ?? 0,
      roleId: entry.role_id ?? '',
      /** The last level of the tutorial game that was won. */
      guideId: entry.guide_record ?? ('' as number | string),
      /** Coins earned in the tutorial game. */
      money: entry.currency_count ?? 0,
      imageId: entry.image_id ?? 0,
      /** The character who brought the player to town. */
      npcId: entry.npc_id ?? 0,
      /** The career; 0 until it is chosen. */
      profession: entry.profession ?? 0,
      roleName: entry.role_name ?? (false as string | false),
    })),
    age: data.age ?? 0,
  };
}

export type AccountInfo = Readonly<ReturnType<typeof accountOf>>;

/** The account's role on one server. */
export type ServerEntry = AccountInfo['serverList'][number];

/** A role that has just been begun. */
export const newEntry = (id: number): ServerEntry => ({
  id,
  roleId: -1,
  guideId: 0,
  money: 0,
  imageId: 0,
  npcId: 0,
  profession: 0,
  roleName: '',
});

/** The changes that a message of the game server makes to its entry. */
export function entryChange(...[record, id]: Heard): Partial<ServerEntry> {
  switch (id) {
    case S2CMsgDefine.S2C_RoleInfoResponse:
      return { roleId: record.role_id };
    case S2CMsgDefine.S2C_TutorialGuide:
      return { guideId: record.guide_record, money: record.currency_count };
    case S2CMsgDefine.S2C_InitRoleImage:
      return { imageId: record.image_id };
    case S2CMsgDefine.S2C_ReferralNpc:
      return { npcId: record.npc_id };
    case S2CMsgDefine.S2C_InitRoleProfession:
      return { profession: record.profession };
    case S2CMsgDefine.S2C_InitRoleName:
      return { roleName: record.role_name };
    default:
      return {};
  }
}
