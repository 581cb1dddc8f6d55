import { game } from '../../core/game.ts';

/** The managers that forget the player, in this order. */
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

/** No new connection is tried any more. The account and all loaded files stay, so that the player can start again. */
export function clearData(): void {
  game.LoginManager.clear();
  for (const name of managers) game[name].clearAll();
}
