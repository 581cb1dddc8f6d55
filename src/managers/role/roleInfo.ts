import { game } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type S2C_RoleDecorationInfo, S2CMsgDefine } from '../../net/proto.gen.ts';
import { CHANNEL } from '../../rules/chat.ts';
import {
  type ChatBubbleEntry,
  chatBubble,
  type HeadFrameEntry,
  type HeadImageEntry,
  headFrame,
  headImage,
  renewed,
} from './wardrobe.ts';

/** The role before the server has sent it. Times are milliseconds. */
export const noRole = {
  serverId: 0,
  roleId: 0,
  level: 0,
  name: '',
  /** The clothes that the player wears. */
  imageId: 0,
  headId: 0,
  frameId: 0,
  bubbleId: 0,
  /** Counted from the start of the game, like the next. */
  exp: 0,
  /** Ends the level. */
  maxExp: 0,
  /** The stage that the role has broken through to. */
  bigLevel: 0,
  /** The login before this one. */
  lastLoginTime: 0,
  /** The clothes that the player owns. A privilege lends more. */
  imageIdList: [] as readonly number[],
  headIdList: [] as readonly HeadImageEntry[],
  frameIdList: [] as readonly HeadFrameEntry[],
  bubbleIdList: [] as readonly ChatBubbleEntry[],
  levelRewardRecord: [] as readonly number[],
  lastChangeNameTime: 0,
  /** The player hides the channel. */
  worldChatState: false,
  systemChatState: false,
  /** The step of the new-player guide. */
  rookieId: 0,
  /** How often energy was bought. */
  buyEnergy: 0,
  /** How-to-play groups that the player has seen. */
  gameIntro: [] as readonly number[],
  /** The player's home by administrative codes; "0" when the player hasn't told. */
  cityId: '0',
  regionId: '0',
  updateTime: 0,
  contribute: 0,
  /** The last free energy. */
  receiveEnergyTime: 0,
};

/** The player's role. It is replaced as a whole and never changed. */
export type RoleInfo = Readonly<typeof noRole>;

/** The chat channels that a player can hide. */
const hidden: Readonly<Record<number, 'worldChatState' | 'systemChatState'>> = {
  [CHANNEL.town]: 'worldChatState',
  [CHANNEL.news]: 'systemChatState',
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
