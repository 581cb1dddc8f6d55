import { game } from '../../core/game.ts';

/** Who forgets the player, in this order. */
const managers = [
  'SceneManager',
  'CharacterManager',
  'StallManager',
  'RookieManager',
  'OrderManager',
  'RoleManager',
  'CardManager',
  'CareerManager',
  'ItemManager',
  'MailManager',
  'TaskManager',
  'RedPointManager',
  'RechargeManager',
  'ShopManager',
  'ChatManager',
  'FriendManager',
  'RankManager',
  'VipManager',
  'BuildingManager',
  'ActivityManager',
  'TimerManager',
  'ServerTimeManager',
] as const;

/** The connection has ended for good. Account, platform and all that was loaded stay, so the player can start again. */
export function clearData(): void {
  game.LoginManager.clear();
  for (const name of managers) game[name].clearAll();
}
