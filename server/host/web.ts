import { reasons } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import type { World } from './world.ts';

interface Answer {
  readonly status: number;
  readonly text: string;
}

interface Login {
  /** The name that the player typed, or the ticket of the phone's platform, which is then used as the name. */
  readonly platform_id?: string | number;
  readonly ticket?: string;
  /** The app. */
  readonly ai?: string;
}

/** The longest name or ticket. */
const LONGEST_NAME = 2000;

/** The text of the notice in each language, by the end of the file's name. All others get the English one. */
const notices: Readonly<Record<string, string>> = {
  china: '欢迎来到小镇！\n这个游戏服务器就在你自己的电脑上，所有进度也都存在这里。在这里买东西不花真钱。',
  china_tw: '歡迎來到小鎮！\n這個遊戲伺服器就在你自己的電腦上，所有進度也都存在這裡。在這裡買東西不花真錢。',
  english:
    'Welcome to the town!\nThis game server runs on your own computer, and your progress is kept there. Nothing here costs real money.',
};

/** The account service and the notice board. */
export function answerWeb(world: World, url: string, body = ''): Answer {
  const notice = /\/tavik\/Notice\/Notice_(\w+)\.txt(\?|$)/.exec(url)?.[1];
  if (notice) return { status: 200, text: (Object.hasOwn(notices, notice) ? notices[notice] : notices.english) ?? '' };
  if (!/\/login\/accountLogin(\?|$)/.test(url)) return { status: 404, text: '' };
  try {
    return { status: 200, text: JSON.stringify(login(world, JSON.parse(body))) };
  } catch (error) {
    return { status: 400, text: String(error) };
  }
}

function login(world: World, { platform_id, ticket, ai }: Login): object {
  const name = String(platform_id ?? ticket ?? '').trim();
  if (!name) return { code: reasons['too short'], msg: 'Who are you?' };
  if (name.length > LONGEST_NAME) return { code: reasons['too long'], msg: 'Who are you?' };
  const account = world.login(name, ai === 'pannock');
  if (!world.save()) return { code: reasons['not saved'], msg: 'The game cannot be saved.' };
  const data = {
    result: 1,
    platform_id: account.name,
    account_id: account.id,
    last_server_id: account.lastServer,
    age: 30,
    user_server_list: world
      .rolesOf(account)
      .filter(({ info }) => info.image_id)
      .map(entry),
  };
  return { code: 1, msg: '', data };
}

/** The client continues the creation of a role from these data. A role without a name has none. */
const entry = ({ info, referrer, tutorial, careers }: Role) => ({
  server_id: info.server_id,
  role_id: info.role_id,
  image_id: info.image_id,
  npc_id: referrer,
  role_name: info.name || undefined,
  ...tutorial,
  profession: careers[0]?.profession ?? 0,
});
