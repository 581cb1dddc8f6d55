import { game, service } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type friendInfo, S2CMsgDefine } from '../../net/proto.gen.ts';

/** Notice of somebody who asks for friendship. */
const APPLY_NOTICE = 26;

/** Keeps the player's friends and those who would like to be. */
export class FriendManager {
  friends: friendInfo[] = [];

  updateFriendInfo(...[record, id]: Heard): void {
    if ('friend_list' in record) this.friends = record.friend_list;
    if ('apply_list' in record) game.RedPointManager.initFriendApplyRedPoint(record.apply_list);
    if (id === S2CMsgDefine.S2C_friendApplyNotice && record.friend_Apply_info)
      game.RedPointManager.addRedPointInfo(APPLY_NOTICE, record.friend_Apply_info.roleId);
  }

  clearAll(): void {
    this.friends = [];
  }
}

declare module '../../core/game.ts' {
  interface Game {
    FriendManager: FriendManager;
  }
}
service('FriendManager', () => new FriendManager());
