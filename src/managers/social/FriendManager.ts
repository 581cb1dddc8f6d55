import { game } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type applyInfo,
  type friendInfo,
  type recvEnergyInfo,
  S2CMsgDefine,
  type sendEnergyInfo,
} from '../../net/proto.gen.ts';

// All times in these records are milliseconds.

/** Another player, with the skin, the head, its frame and the chat bubble. */
const friend = (info: friendInfo) => ({
  roleId: info.roleId,
  name: info.name,
  level: info.level,
  lastLoginTime: info.loginTime * 1000,
  imageId: info.imageId,
  headId: info.headImageId,
  headFrameId: info.headFrameId,
  chatBubbleId: info.chatBubbleId,
});

export interface FriendData extends Readonly<ReturnType<typeof friend>> {
  /** When the player asked for friendship; only set for those who did. */
  readonly applyTime?: number;
}

const applicant = (info: applyInfo): FriendData => ({ ...friend(info), applyTime: info.ts * 1000 });

/** Friends who were here last come first. */
const friends = (list: readonly friendInfo[]): FriendData[] =>
  list.map(friend).sort((a, b) => b.lastLoginTime - a.lastLoginTime || b.level - a.level || a.roleId - b.roleId);

/** A gift that went to a friend today. */
const sent = ({ id, sendTime }: sendEnergyInfo) => ({ id, sendTime: sendTime * 1000 });

/** A gift that came from a friend today. In state 1 the player has taken it. */
const received = ({ id, state, sendTime, reciveTime }: recvEnergyInfo) => ({
  id,
  state,
  sendTime: sendTime * 1000,
  reciveTime: reciveTime * 1000,
});

const noFriends = {
  friendList: [] as readonly FriendData[],
  sendCoinList: [] as readonly ReturnType<typeof sent>[],
  reciveCoinList: [] as readonly ReturnType<typeof received>[],
  /** The counts are the server's. */
  daySendCoinCount: 0,
  dayReciveCoinCount: 0,
};
const noApplications = { recommendList: [] as readonly FriendData[], applyList: [] as readonly FriendData[] };

/** Keeps the player's friends with today's gifts, the requests for friendship, and the blocked players. */
export class FriendManager {
  #friends = noFriends;
  #applications = noApplications;
  #blocked: readonly FriendData[] = [];
  #applyCount = 0;

  updateFriendInfo(...[record, id]: Partial<Heard>): void {
    if (!record) return;
    switch (id) {
      case S2CMsgDefine.S2C_Friend_List:
        this.#friends = {
          friendList: friends(record.friend_list),
          sendCoinList: record.sendEnergyList.map(sent),
          reciveCoinList: record.recvEnergyList.map(received),
          daySendCoinCount: record.daySendEnergy,
          dayReciveCoinCount: record.dayGetEnergy,
        };
        this.#applyCount = record.dayApplyNum;
        this.#forgetStrangers();
        break;
      case S2CMsgDefine.S2C_Friend_OpenSearch:
        this.#applications = { ...this.#applications, recommendList: record.recommend_list.map(friend) };
        this.#setApplications(record.apply_list);
        break;
      case S2CMsgDefine.S2C_Friend_Agree:
        this.#friends = { ...this.#friends, friendList: friends(record.friend_list) };
        this.#setApplications(record.apply_list);
        break;
      case S2CMsgDefine.S2C_Friend_Delete:
        this.#friends = { ...this.#friends, friendList: friends(record.friend_list) };
        break;
      case S2CMsgDefine.S2C_Friend_SendCoin:
      case S2CMsgDefine.S2C_Friend_BatchSendCoin:
        this.#friends = {
          ...this.#friends,
          sendCoinList: record.sendEnergyList.map(sent),
          daySendCoinCount: record.daySendEnergy,
        };
        break;
      case S2CMsgDefine.S2C_Friend_ReciveCoin:
      case S2CMsgDefine.S2C_Friend_BatchGetCoin:
        this.#friends = {
          ...this.#friends,
          reciveCoinList: record.recvEnergyList.map(received),
          dayReciveCoinCount: record.dayGetEnergy,
        };
        break;
      case S2CMsgDefine.S2C_Friend_Apply:
        this.#applyCount++;
        break;
      case S2CMsgDefine.S2C_Friend_GetBlackList:
      case S2CMsgDefine.S2C_Friend_AddBlack:
      case S2CMsgDefine.S2C_Friend_RemoveBlack:
        this.#blocked = record.blackList.map(friend);
        break;
      case S2CMsgDefine.S2C_friendApplyNotice:
        if (record.friend_Apply_info) this.#addApplication(record.friend_Apply_info);
    }
  }

  readonly getFriendDataSet = () => ({ ...this.#friends });
  readonly getFriendList = () => [...this.#friends.friendList];
  readonly getSendCoinList = () => [...this.#friends.sendCoinList];
  readonly getReciveCoinList = () => [...this.#friends.reciveCoinList];
  readonly getApplyDataSet = () => ({ ...this.#applications });
  readonly getApplyList = () => [...this.#applications.applyList];
  readonly getRecommendList = () => [...this.#applications.recommendList];
  readonly getBlacklist = () => [...this.#blocked];

  get daySendCoinCount(): number {
    return this.#friends.daySendCoinCount;
  }
  get dayReciveCoinCount(): number {
    return this.#friends.dayReciveCoinCount;
  }

  /** The requests for friendship that the player has sent today. */
  get applyCount(): number {
    return this.#applyCount;
  }

  /** Empty for a player who isn't a friend. */
  getFriendData(roleId: number): Partial<FriendData> {
    return { ...this.#friends.friendList.find((each) => each.roleId === roleId) };
  }

  readonly convertProtoToFriendInfo = friend;
  readonly convertProtoToReciveCoinInfo = received;

  clearAll(): void {
    this.#friends = noFriends;
    this.#applications = noApplications;
    this.#blocked = [];
    this.#applyCount = 0;
  }

  #setApplications(list: readonly applyInfo[]): void {
    this.#applications = { ...this.#applications, applyList: list.map(applicant) };
    game.RedPointManager.initFriendApplyRedPoint(list);
  }

  /** New friends leave the lists of applications and of people to ask. */
  #forgetStrangers(): void {
    const isStranger = ({ roleId }: FriendData) => !this.getFriendData(roleId).roleId;
    const { applyList, recommendList } = this.#applications;
    for (const { roleId } of applyList.filter((one) => !isStranger(one)))
      game.RedPointManager.removeRedPointInfo('applicant', roleId);
    this.#applications = {
      applyList: applyList.filter(isStranger),
      recommendList: recommendList.filter(isStranger),
    };
  }

  /** The list may name a player twice, the notice doesn't. */
  #addApplication(info: applyInfo): void {
    this.#applications = { ...this.#applications, applyList: [...this.#applications.applyList, applicant(info)] };
    game.RedPointManager.addRedPointInfo('applicant', info.roleId);
  }
}
