import type { Tables } from '../src/core/tables.gen.ts';
import { clock } from '../src/engine/clock.ts';
import { decode, encode } from '../src/net/codec.ts';
import type {
  AttributeInfo,
  BuildingInfoMessage,
  CardInfoMessage,
  ProfessionInfo,
  S2C_PushEnergyInfo,
  S2C_PushMainTaskInfo,
  S2C_RechargeRecord,
  S2C_RoleDecorationInfo,
  S2C_RoleExtraInfo,
  S2C_RoleInfoResponse,
  S2C_TutorialGuide,
  UnlockRecipe,
} from '../src/net/proto.gen.ts';
import { recover, recoveryTime } from '../src/rules/energy.ts';
import { COINS, ENERGY, GEMS } from '../src/rules/things.ts';
import type { Counts } from './counts.ts';
import { isOpen } from './standing.ts';
import { row, rows } from './tables.ts';

/** All that the server keeps of a player on one game server, mostly in the form in which the client hears it. */
export interface Role {
  info: S2C_RoleInfoResponse;
  extra: S2C_RoleExtraInfo;
  looks: S2C_RoleDecorationInfo;
  /** Who brought the player to town. */
  referrer: number;
  tutorial: S2C_TutorialGuide;
  /** When the player last came, in seconds; `info` tells the time before. */
  login: number;
  /** Energy is one of them. */
  currencies: Counts;
  /** Since when the next point of energy has been coming, in seconds. */
  energyTime: number;
  /** When energy was last bought, in seconds; `info` counts the purchases of that day. */
  energyBought: number;
  items: Counts;
  /** A new role is complete when it has its first. */
  careers: ProfessionInfo[];
  recipes: UnlockRecipe[];
  cards: CardInfoMessage[];
  buildings: BuildingInfoMessage[];
  terrains: number[];
  mainTask: S2C_PushMainTaskInfo;
  storyTasks: number[];
  recharge: S2C_RechargeRecord;
  /** Those that the player has used. */
  giftCodes: string[];
}

/** A message, or a record in one, of which only some fields are given. */
const whole = <T extends object>(name: string, fields: Partial<T> = {}): T =>
  decode(name as never, encode(name as never, fields));

/** Waits in ruins until the player repairs it. */
const THEATRE = 1001;
const PLAIN_FRAME = 401;
const PLAIN_BUBBLE = 501;
/** The end of what a player keeps for ever. */
export const FOR_GOOD = -1;

export const newRole = (role_id: number, server_id: number): Role => ({
  info: whole<S2C_RoleInfoResponse>('S2C_RoleInfoResponse', {
    role_id,
    server_id,
    level: 1,
    breakthrough_level: 1,
    headFrameId: PLAIN_FRAME,
    chatBubbleId: PLAIN_BUBBLE,
  }),
  extra: whole('S2C_RoleExtraInfo'),
  looks: whole<S2C_RoleDecorationInfo>('S2C_RoleDecorationInfo', {
    head_frame_list: [{ head_frame_id: PLAIN_FRAME, expired_time: FOR_GOOD }],
    chat_bubble_list: [{ chat_bubble_id: PLAIN_BUBBLE, expired_time: FOR_GOOD }],
  }),
  referrer: 0,
  tutorial: whole('S2C_TutorialGuide'),
  login: 0,
  currencies: { [COINS]: 0, [GEMS]: 0, [ENERGY]: 0 },
  energyTime: 0,
  energyBought: 0,
  items: {},
  careers: [],
  recipes: [],
  cards: [],
  buildings: [],
  terrains: [],
  mainTask: whole<S2C_PushMainTaskInfo>('S2C_PushMainTaskInfo', { currTaskId: 1000001 }),
  storyTasks: [],
  recharge: whole('S2C_RechargeRecord'),
  giftCodes: [],
});

/** The first avatar comes with its head. */
export function chooseAvatar({ info, looks }: Role, id: number): void {
  info.image_id = id;
  info.head_image_id = row('RoleDecoration', id).headImageId;
  looks.image_id_list = [id];
  looks.head_image_list = [{ head_image_id: info.head_image_id, expired_time: FOR_GOOD }];
}

/** The first career comes with its skills, the first buildings and the coins earned in the tutorial. */
export function beginCareer(role: Role, id: number): void {
  const career = whole<ProfessionInfo>('ProfessionInfo', { profession: id, profession_level: 1, sort: 1 });
  role.careers = [career];
  career.sub_attributes = rows('SubAttributeCfg')
    .filter((skill) => skill.professionId === id && isOpen(role, skill))
    .map((skill) => whole<AttributeInfo>('AttributeInfo', { sub_attribute_id: skill.id }));
  role.buildings = rows('BuildingInit')
    .filter((place) => row('Building', place.id).careerId.includes(id))
    .map((place, i) =>
      whole<BuildingInfoMessage>('BuildingInfoMessage', {
        building_seq_id: i + 1,
        building_id: place.id,
        level: 1,
        fixed: place.id !== THEATRE,
      }),
    );
  role.currencies[COINS] = role.tutorial.currency_count;
  role.currencies[ENERGY] = levelOf(role).energyMax;
}

export const energyOf = ({ currencies, energyTime }: Role): S2C_PushEnergyInfo => ({
  energy: currencies[ENERGY] ?? 0,
  check_energy_time: energyTime,
});

const dayOf = (seconds: number): string => clock.date(seconds * 1000).toDateString();

/** Brings the energy up to date, and the day's purchases of it; answers whether there is more. */
export function recoverEnergy(role: Role, now: number): boolean {
  if (dayOf(role.energyBought) !== dayOf(now)) role.info.buyEnergy = 0;
  const before = energyOf(role);
  const { energy, check_energy_time } = recover(before, levelOf(role).energyMax, recoveryTime(), now);
  role.currencies[ENERGY] = energy;
  role.energyTime = check_energy_time;
  return energy > before.energy;
}

export const levelOf = ({ info }: Role): Tables['RoleLevelCfg'] => row('RoleLevelCfg', info.level);

/** When the next point of energy comes back, in seconds; nothing while there is enough. */
export const nextEnergy = (role: Role): number | undefined =>
  energyOf(role).energy < levelOf(role).energyMax ? role.energyTime + recoveryTime() : undefined;
