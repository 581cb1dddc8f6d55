import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { MessageManager } from '../../src/managers/MessageManager.ts';
import { decode } from '../../src/net/codec.ts';
import { type Answers, type MailInfo, S2CMsgDefine } from '../../src/net/proto.gen.ts';
import { filesIn } from '../../tools/build/files.ts';

const messages = new MessageManager();
let calls: [operation: string, ...args: unknown[]][] = [];

/** Stands in for every manager, and notes its calls. */
const recorder = (name: string) =>
  new Proxy(
    {},
    {
      get:
        (_, operation) =>
        (...args: unknown[]) =>
          calls.push([`${name}.${String(operation)}`, ...args]),
    },
  );
Object.setPrototypeOf(game, new Proxy({}, { get: (_, name) => recorder(String(name)) }));

/** The operations that a message reaches, and their arguments. */
function sent<K extends keyof Answers>(name: K, record: Partial<Answers[K]> = {}): typeof calls {
  calls = [];
  messages.handleServerMessage(S2CMsgDefine[name], { ...decode(name, new Uint8Array()), ...record });
  return calls;
}

const operations = (name: keyof Answers) => sent(name).map(([operation]) => operation);

test.each<[keyof Answers, string[]]>([
  [
    'S2C_ChangePackageInfo',
    [
      'ItemManager.updateCurrencies',
      'ItemManager.updateItems',
      'RoleManager.updateRoleInfo',
      'CardManager.updateCardInfo',
      'CareerManager.updateCareerInfo',
    ],
  ],
  ['S2C_GetRankList', ['SceneManager.updateSceneInfo', 'RankManager.updateRankInfo']],
  [
    'S2C_RoleInfoResponse',
    ['RoleManager.updateRoleInfo', 'LoginManager.updateAccountInfo', 'ShopManager.updateIsFirstBuyGift'],
  ],
  ['S2C_RechargeRecord', ['RechargeManager.updateRechargeRecordInfo', 'ActivityManager.updateActivityInfo']],
  ['S2C_RoleItemPackageInfo', ['ItemManager.updateItems', 'ItemManager.updateWarehouseInfo']],
  ['S2C_TutorialGuide', ['LoginManager.updatePannockInfo', 'LoginManager.updateAccountInfo']],
  ['S2C_ReferralNpc', ['RoleManager.updateOtherInfo', 'LoginManager.updateAccountInfo']],
  ['S2C_InitRoleName', ['LoginManager.updateAccountInfo']],
  ['S2C_OrdersNpcFavorReward', ['OrderManager.updateOrderInfo']],
  ['S2C_PushOrdersNpcInfo', ['OrderManager.updateOrderInfo']],
])('%s reaches its managers in their order', (name, order) => {
  expect(operations(name)).toEqual(order);
});

test('some messages pass on only a part of themselves', () => {
  const mail = { mail_id: 4 } as MailInfo;
  expect(sent('S2C_ReadMail', { mail_info: mail })).toEqual([['MailManager.updateMails', [mail]]]);
  expect(sent('S2C_MailRemove', { remove_id_list: [4, 5] })).toEqual([['MailManager.removeMails', [4, 5]]]);
  expect(sent('S2C_RoleInfoResponse', { firstBuyGift: true }).at(-1)?.[1]).toBe(true);
  expect(sent('S2C_Role_FirstBuyGift')).toEqual([['ShopManager.updateIsFirstBuyGift', true]]);
});

test('every message that a manager has a case for is passed to one', () => {
  const cases = filesIn('src/managers').flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(/case S2CMsgDefine\.(\w+)/g)].map(([, name]) => name as keyof Answers),
  );
  expect(cases.filter((name) => !operations(name).length)).toEqual([]);
});

test('all other messages are used by a panel, except those that the client can do without', () => {
  const inPanels = new Set(filesIn('src/panels').flatMap((file) => readFileSync(file, 'utf8').match(/S2C_\w+/g) ?? []));
  const others = (Object.keys(S2CMsgDefine) as (keyof Answers)[]).filter((name) => !operations(name).length);
  const unheard = others.filter((name) => !inPanels.has(name)).map((name) => name.slice(4));
  expect(unheard.join(' ')).toBe(
    'GetCardSkinImagePackage ChangeCardSkinImage BuyCardSkinImage CommonShopInfo SingleDistractingGameInfo ' +
      'FlopGame_Init NoticeRemind BroadcastShop OrdersTaskReward UpdateRechargeAmount GetResearchInfo StartResearch ' +
      'Research_SetPlayStatus UseItem RewardShown',
  );
});
