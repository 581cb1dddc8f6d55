import { game } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type S2C_RoleDecorationInfo, S2CMsgDefine } from '../../net/proto.gen.ts';
import {
  type ChatBubbleEntry,
  chatBubble,
  type HeadFrameEntry,
  type HeadImageEntry,
  headFrame,
  headImage,
  renewed,
} from './wardrobe.ts';

/** The player's role. It is replaced as a whole and never changed. Times are milliseconds. */
export interface RoleInfo {
  readonly serverId: number;
  readonly roleId: number;
  readonly level: number;
  readonly name: string;
  /** The clothes that the player wears. */
  readonly imageId: number;
  readonly headId: number;
  readonly frameId: number;
  readonly bubbleId: number;
  /** Counted from the start of the game, like the next. */
  readonly exp: number;
  /** Ends the level. */
  readonly maxExp: number;
  /** The stage that the role has broken through to. */
  readonly bigLevel: number;
  /** The login before this one. */
  readonly lastLoginTime: number;
  /** The clothes that the player owns. A privilege lends more. */
  readonly imageIdList: readonly number[];
  readonly headIdList: readonly HeadImageEntry[];
  readonly frameIdList: readonly HeadFrameEntry[];
  readonly bubbleIdList: readonly ChatBubbleEntry[];
  readonly levelRewardRecord: readonly number[];
  readonly lastChangeNameTime: number;
  /** The player hides the channel. */
  readonly worldChatState: boolean;
  readonly systemChatState: boolean;
  /** The step of the new-player guide. */
  readonly rookieId: number;
  /** How often energy was bought. */
  readonly buyEnergy: number;
  /** How-to-play groups that the player has seen. */
  readonly gameIntro: readonly number[];
  /** The player's home by administrative codes; "0" when the player hasn't told. */
  readonly cityId: string;
  readonly regionId: string;
  readonly updateTime: number;
  readonly contribute: number;
  /** The last free energy. */
  readonly receiveEnergyTime: number;
}

export const noRole: RoleInfo = {
  serverId: 0,
  roleId: 0,
  level: 0,
  name: '',
  imageId: 0,
  headId: 0,
  frameId: 0,
  bubbleId: 0,
  exp: 0,
  maxExp: 0,
  bigLevel: 0,
  lastLoginTime: 0,
  imageIdList: [],
  headIdList: [],
  frameIdList: [],
  bubbleIdList: [],
  levelRewardRecord: [],
  lastChangeNameTime: 0,
  worldChatState: false,
  systemChatState: false,
  rookieId: 0,
  buyEnergy: 0,
  gameIntro: [],
  cityId: '0',
  regionId: '0',
  updateTime: 0,
  contribute: 0,
  receiveEnergyTime: 0,
};

/** The chat channels that a player can hide. */
const hidden: Readonly<Record<number, 'worldChatState' | 'systemChatState'>> = {
  101: 'worldChatState',
  102: 'systemChatState',
};

const maxExp = (level: number): number => game.JsonTool.getExcelData('RoleLevelCfg', level)?.needExp ?? 0;

/** A look brings its head along. */
export const imageAndHead = (imageId: number): Pick<RoleInfo, 'imageId' | 'headId'> => ({
  imageId,
  headId: game.JsonTool.getExcelData('RoleDecoration', imageId)?.headImageId ?? 0,
});

const wardrobe = (m: Omit<S2C_RoleDecorationInfo, 'image_id_list'>) => ({
  headIdList: m.head_image_list.map((head) => headImage(head.head_image_id, head.expired_time)),
  frameIdList: m.head_frame_list.map((frame) => headFrame(frame.head_frame_id, frame.expired_time)),
  bubbleIdList: m.chat_bubble_list.map((bubble) => chatBubble(bubble.chat_bubble_id, bubble.expired_time)),
});

/** The changes that a message makes to the role. */
export function roleChange(role: RoleInfo, ...[m, id]: Heard): Partial<RoleInfo> {
  switch (id) {
    case S2CMsgDefine.S2C_RoleInfoResponse:
      return {
        serverId: m.server_id,
        roleId: m.role_id,
        level: m.level,
        name: m.name,
        imageId: m.image_id,
        headId: m.head_image_id,
        frameId: m.headFrameId,
        bubbleId: m.chatBubbleId,
        exp: m.experience,
        maxExp: maxExp(m.level),
        bigLevel: m.breakthrough_level,
        worldChatState: m.worldChatStat === 1,
        systemChatState: m.systemChatStat === 1,
        lastLoginTime: m.lastLoginTime * 1000,
        rookieId: m.guideId,
        buyEnergy: m.buyEnergy,
        gameIntro: m.gameIntro,
        cityId: String(m.city_id),
        regionId: String(m.region_id),
        updateTime: m.updateTime * 1000,
        contribute: m.contribute,
        receiveEnergyTime: m.receive_energy_time * 1000,
      };
    case S2CMsgDefine.S2C_UpdateRoleExp:
      return { level: m.level, exp: m.experience, maxExp: maxExp(m.level) };
    case S2CMsgDefine.S2C_RoleDecorationInfo:
      return { imageIdList: m.image_id_list, ...wardrobe(m) };
    case S2CMsgDefine.S2C_ChangePackageInfo: {
      const { headIdList, frameIdList, bubbleIdList } = wardrobe(m);
      return {
        imageIdList: [...new Set([...role.imageIdList, ...m.image_id_list])],
        headIdList: renewed(role.headIdList, headIdList, (head) => head.headImageId),
        frameIdList: renewed(role.frameIdList, frameIdList, (frame) => frame.frameId),
        bubbleIdList: renewed(role.bubbleIdList, bubbleIdList, (bubble) => bubble.bubbleId),
      };
    }
    case S2CMsgDefine.S2C_RoleExtraInfo:
      return { levelRewardRecord: m.level_reward_record, lastChangeNameTime: m.change_name_time * 1000 };
    case S2CMsgDefine.S2C_RoleBreakthroughLevel:
      return { bigLevel: m.breakthrough_level };
    case S2CMsgDefine.S2C_ChangeName:
      return { name: m.name };
    case S2CMsgDefine.S2C_InitRoleImage:
      if (!m.image_id) console.warn('角色形象ID为空');
      return imageAndHead(m.image_id);
    case S2CMsgDefine.S2C_ChangeImage:
      return { imageId: m.image_id };
    case S2CMsgDefine.S2C_ChangeHeadImage:
      return { headId: m.head_image_id };
    case S2CMsgDefine.S2C_ChangeHeadFrame:
      return { frameId: m.head_frame_id };
    case S2CMsgDefine.S2C_ChangeChatBubble:
      return { bubbleId: m.chat_bubble_id };
    case S2CMsgDefine.S2C_Role_SetShieldStat: {
      const channel = hidden[m.stype];
      return channel ? { [channel]: m.status === 1 } : {};
    }
    case S2CMsgDefine.S2C_Role_BuyEnergy:
      return { buyEnergy: m.buyEnergy };
    case S2CMsgDefine.S2C_Role_SetGameIntro:
      return { gameIntro: m.gameIntro };
    case S2CMsgDefine.S2C_UpdateLocation:
      return { cityId: String(m.city_id), regionId: String(m.region_id) };
    case S2CMsgDefine.S2C_UpdateContribute:
      return { contribute: m.contribute };
    case S2CMsgDefine.S2C_EnergyReceiveReward:
      return { receiveEnergyTime: m.receive_energy_time * 1000 };
    default:
      return {};
  }
}
