import { describe, expect, onTestFinished, test } from 'vitest';
import { complete, place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import type { List } from '../../../src/engine/index.ts';
import { nextDay } from '../../../src/rules/days.ts';
import { Player } from '../../harness/player.ts';
import { MINUTE } from '../../harness/time.ts';
import '../../harness/exact.ts';

/** The platforms take two seconds for a payment. */
const PAID = 2500;

/** Offers of "RechargeCfg". */
const [LOTUS, PHOENIX] = [123, 124];
const [BUILDER, COOK, ALL] = [138, 139, 142];
const [SMALL, LARGE] = [102, 103];

/** A payment for this offer arrives, without an order. */
const pay = (player: Player, offer: number) =>
  player.change(({ role, did, send }) => {
    did('buy', offer);
    send('S2C_RechargeRecord', role.recharge);
    send('S2C_PushRecharge');
  });

const ordered = (player: Player) => player.asked('C2S_BuildRechargeOrders')?.recharge_id;

describe('privilege cards', () => {
  test('by ear: each card says its price first, and a purchase opens the gift of the day, once', async () => {
    const player = await Player.blind();
    await player.openOver('Privilege');
    expect(player.heard()).toMatch(
      /^\$30,Lotus Card,for 30 days,each day it brings 60 Gems,30 minutes of Hourglass Sand,and it grants: /,
    );
    await player.swipe('right');
    expect(player.heard()).toMatch(/^\$68,Phoenix Card,.*free refreshes,you don't have it,double tap to buy$/);
    // The price comes early, and the privileges after it need not be heard out.
    await player.wait(3000);
    expect(game.TTSManager.isBusy).toBe(true);
    await player.doubleTap();
    const room = game.ItemManager.getWarehouseMax();
    player.heard();
    await player.wait(PAID);
    expect([player.panel, player.heard()]).toEqual([
      'PrivilegeDaily',
      "Gifts for another 29 days 23 hours,double tap to collect today's gift",
    ]);
    expect([game.ItemManager.getWarehouseMax() - room, game.ActivityManager.getPrivilegeFuncInfo(9)]).toEqual([300, 5]);
    player.sent();
    await player.doubleTap();
    await player.doubleTap();
    expect(player.sent()).toEqual([]);
    await player.wait(1000);
    expect([player.panel, player.sent()]).toEqual(['RewardDialog', ['C2S_ReceivePrivilegeReward']]);
    await player.doubleTap();
    await player.swipe('right');
    expect(player.heard()).toMatch(/\n\$68,Phoenix Card,for 30 days,29 days 23 hours left,.*,double tap to buy$/);
    await pay(player, PHOENIX);
    expect([player.panel, player.heard()]).toEqual(['Privilege', 'You bought it.']);
    player.sent();
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual([
      expect.stringMatching(/^\$68,Phoenix Card,for 30 days,59 days/),
      [],
    ]);
  });

  test('by ear: the gift of a card just bought is offered, even if the player has moved on meanwhile', async () => {
    const player = await Player.blind();
    await player.openOver('Privilege');
    await player.wait(10_000);
    player.servers.line.delay = 1000;
    await player.doubleTap();
    await player.swipe('right');
    await player.wait(PAID + 10_000);
    expect(player.panel).toBe('PrivilegeDaily');
  });

  test('by sight: an active card shows its time left, and is for sale again when it ends', async () => {
    const player = await Player.sighted();
    await player.openOver('Privilege');
    await player.change(({ role, now, send }) => {
      const card = { privilege_id: 101, expired_time: now + 90, receive_reward: true };
      send('S2C_RechargeRecord', { ...role.recharge, privilege_list: [card] });
    });
    expect(player.texts('Box.List.0.Box_Status')).toEqual(['Time left', '1m 30s']);
    expect(player.texts('Box.List.0.Button_Buy')).toEqual([]);
    await player.wait(91_000);
    expect(player.texts('Box.List.0.Box_Status')).toEqual(['Time left', '0s']);
    await player.openOver('Setting');
    game.PanelManager.closePanelAndOpenParent('Setting');
    expect(player.texts('Box.List.0.Button_Buy')).toEqual(['Buy for $30']);
    await player.learnPrice();
    await player.tap('Box.List.0.Button_Buy');
    expect(ordered(player)).toBe(LOTUS);
  });

  test('by sight: all privileges are named, and one without a text for the screen shows the spoken words', async () => {
    const player = await Player.sighted();
    const [row] = game.JsonTool.getExcelData('PrivilegeFunctionCfg').filter(({ functionType }) => functionType === 3);
    Object.assign(row as object, { functionType: 4 });
    onTestFinished(() => void Object.assign(row as object, { functionType: 3 }));
    await player.openOver('Privilege');
    const privileges = player.texts('Box.List.0.List_Privilege');
    expect(privileges).toContain('Warehouse: 150 more places');
    expect(privileges.join()).toMatch(/Lotus Frame,.*Lotus Leaf,/);
  });

  test('the gift of the day opens at login, and again after midnight', async () => {
    const player = new Player();
    const now = player.time.now();
    await player.wait(nextDay(now) - now - 2 * MINUTE);
    await player.change(place(complete));
    await player.change(({ did }) => did('buy', LOTUS));
    await player.open('sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&ticket=pat&istouch=0');
    await player.wait(4000);
    await player.tap('Agreement.Bottom.ConfirmButton');
    await player.wait(300);
    await player.tap('Main.StartBtn');
    await player.wait(3000);
    expect([player.panel, player.texts('Title')]).toEqual(['PrivilegeDaily', ["Today's gift"]]);
    await player.tap('CloseButton');
    await player.wait(1000);
    expect([player.panel, player.toasts()]).toEqual([
      'MainUI',
      expect.arrayContaining([expect.stringMatching(/Gems/)]),
    ]);
    await player.openOver('Setting');
    await player.wait(2 * MINUTE);
    game.PanelManager.closePanelAndOpenParent('Setting');
    await player.wait(0);
    expect(player.panel).toBe('PrivilegeDaily');
    game.PanelManager.closePanelAndOpenParent('PrivilegeDaily');
    await player.wait(0);
    expect(player.panel).toBe('MainUI');
  });

  test('the gift of the day shows the time left of the longest card, and closes when that ends', async () => {
    const player = await Player.sighted();
    const run = (...ends: number[]) =>
      player.change(({ now, send }) => {
        const privilege_list = ends.map((end, i) => ({
          privilege_id: 101 + i,
          expired_time: now + end,
          receive_reward: false,
        }));
        send('S2C_RechargeRecord', { privilege_list });
      });
    await run(3, 20);
    expect(player.texts('LabelTime')).toEqual([expect.stringContaining(' 20s')]);
    player.sent();
    await player.wait(21_000);
    expect([player.panel, player.sent()]).toEqual(['MainUI', []]);
    await run(0);
    expect(player.panel).toBe('MainUI');
  });
});

describe('rewards for topping up', () => {
  async function open(player: Player): Promise<void> {
    await pay(player, SMALL);
    await pay(player, LARGE);
    await player.openOver('CumulativeActive');
  }

  test('by ear: the player hears what is paid and what is missing, and can collect what is ready', async () => {
    const player = await Player.blind();
    await open(player);
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe(
      'You have topped up $98,$30 more for the next reward,Reward 1,ready,30 Training Medals,for $6 in all',
    );
    await player.swipe('left');
    expect(player.heard()).toBe('Reward 4,not yet reached,3 Festival Tokens,for $128 in all');
    player.sent();
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual(['You need $30 more', []]);
    await player.swipe('right');
    await player.doubleTap();
    const { aId } = game.ActivityManager.getChargeInfo4UI()[0]?.info[0] ?? {};
    expect(player.asked('C2S_Activity_GetRewards')).toEqual({ actName: aId, id: 1, idx: 1 });
    expect(player.panel).toBe('RewardDialog');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toMatch(/^Top-up rewards,/);
    await player.change(({ role, send }) => {
      send('S2C_Activity_Detail', { TotalCharge: { ...role.spending, flag: [1, 2, 3, 4] } });
    });
    await player.wait(3000);
    player.played();
    await player.doubleTap();
    expect(player.heard()).toMatch(/^You have collected all rewards,Reward 1,already collected,/);
    expect(player.played()).toEqual(['refuse']);
  });

  test('by sight: those that are ready come first, and the dots disappear with the last of them', async () => {
    const player = await Player.sighted();
    const isOnList = async () => {
      await player.goTo('ActivityList', { type: 0 });
      const list = player.node<List>('Main.List_1');
      const row = list.array.findIndex(({ data }) => data.panel === 'CumulativeActive');
      list.scrollTo(row);
      return list.cellAt(row)?.nodes.some(({ name }) => name === 'RedPoint');
    };
    expect(await isOnList()).toBe(false);
    await open(player);
    const rows = () => [0, 1, 2, 3].map((i) => player.texts(`Bg_2.List_2.${i}`).join());
    expect(rows()).toEqual([
      '30,Top up $6 in all,Done,Collect',
      '3,Top up $30 in all,Done,Collect',
      '8,Top up $68 in all,Done,Collect',
      '3,Top up $128 in all,98/128,Collect',
    ]);
    const hasDot = () => player.node('List_1.0').nodes.some(({ name }) => name === 'RedPoint');
    expect(hasDot()).toBe(true);
    for (let i = 0; i < 3; i++) {
      await player.tap('Bg_2.List_2.0.Type1.Button');
      await player.wait(300);
    }
    expect([rows()[0], hasDot()]).toEqual(['3,Top up $128 in all,98/128,Collect', false]);
    player.sent();
    await player.tap('Bg_2.List_2.0.Type2.Button');
    expect([player.toasts().at(-1), player.sent()]).toEqual(['You need $30 more', []]);
    await player.tap('Bg_2.List_2.0.List_3.0.ItemInfoBtn');
    expect(player.panel).toBe('Dialog');
    expect(await isOnList()).toBe(false);
    await pay(player, LARGE);
    expect(await isOnList()).toBe(true);
  });
});

describe('packs for three days', () => {
  const open = (player: Player) => player.openOver('ConsecutiveRecharge', 1, true);

  test('by ear: the first single pack needs a confirmation, the second one is ordered at once', async () => {
    const player = await Player.blind({ level: 8 });
    await open(player);
    expect(player.heard()).toBe(
      "All packs for $12,double tap to buy,Builder's Days,Cook's Days,Traveller's Days,you save $6",
    );
    await player.swipe('left');
    await player.doubleTap();
    await player.swipe('right');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe('Buy it for $6, or all three for $12');
    await player.doubleTap();
    expect([player.panel, player.heard()]).toEqual([
      'Dialog',
      expect.stringMatching(/^Only this pack for \$6\? Together they are cheaper: all three for \$12\./),
    ]);
    await player.learnPrice();
    await player.doubleTap();
    expect([player.panel, ordered(player)]).toEqual(['ConsecutiveRecharge', COOK]);
    await player.wait(PAID);
    expect(player.panel).toBe('RewardDialog');
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe('You have bought this pack');
    player.sent();
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual(['You have bought this pack', []]);
    await player.swipe('up');
    await player.swipe('left');
    await player.doubleTap();
    await player.learnPrice();
    await player.doubleTap();
    expect([player.panel, ordered(player)]).toEqual(['ConsecutiveRecharge', BUILDER]);
  });

  test('by ear: one double tap orders all packs together', async () => {
    const player = await Player.blind({ level: 8 });
    await open(player);
    await player.learnPrice();
    await player.doubleTap();
    expect([player.panel, ordered(player)]).toEqual(['ConsecutiveRecharge', ALL]);
    await player.wait(PAID);
    await player.doubleTap();
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toMatch(/15 Stone,.*Lunch Box.*2 hours of Hourglass Sand,/);
  });

  test('the saving is the old price of all packs less their price together', async () => {
    const player = await Player.blind({ level: 8 });
    const offer = game.JsonTool.getExcelData('RechargeCfg', ALL);
    const words = [76892, 76893, 76894].map((id) => game.JsonTool.getExcelData('Text', id));
    const before = structuredClone([offer, ...words]);
    Object.assign(offer ?? {}, { price: 14_800 });
    ['30 before', 'was 68.5', '98'].forEach((english, i) => void Object.assign(words[i] ?? {}, { english }));
    await open(player);
    [offer, ...words].forEach((row, i) => void Object.assign(row ?? {}, before[i]));
    expect(player.heard()).toMatch(/,you save \$48\.5$/);
  });

  test('by ear: the focus stays on a day after its gift is collected', async () => {
    const player = await Player.blind({ level: 8 });
    await pay(player, BUILDER);
    await player.change(({ role }) => Object.assign(role.packs[0] ?? {}, { day: [2, 1, 0] }));
    game.SenderService.C2S_GetContinuousTopUp();
    game.PanelManager.closeAllPanel();
    await player.wait(0);
    await open(player);
    expect(player.heard()).toMatch(/Collect all gifts that are due$/);
    await player.explore('Box.BoxMiddle.List.1.ExBtn');
    expect(player.heard()).toMatch(/\nDay 2: 15 Bamboo,ready$/);
    await player.doubleTap();
    expect(player.asked('C2S_GetContinuousReward')).toEqual({ id: 1, oneShoot: 1, shortId: 2, day: 2 });
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nDay 2: 15 Bamboo,already collected$/);
    await player.swipe('right');
    await player.doubleTap();
    expect(player.heard()).toBe("Day 3: 10 Bolts\nIt isn't due yet");
    await player.explore('Box.NoticeBtn4A11y');
    expect(player.heard()).toMatch(/\nEach pack helps at once/);
    for (let level = 4; level > 1; level--) await player.swipe('up');
    player.heard();
    player.sent();
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual(['No gift is due now', []]);
  });

  test('by sight: a bought pack shows its days, and all three are no longer on offer together', async () => {
    const player = await Player.sighted({ level: 8 });
    await open(player);
    expect(player.texts('Box.BoxButton.BuyAll')).toEqual(['All three for $12']);
    await player.tap('Box.BoxMiddle.List.0.ExBtn');
    expect(player.panel).toBe('Dialog');
    game.PanelManager.closePanelAndOpenParent('Dialog');
    await player.change(({ role, did }) => {
      did('buy', COOK);
      Object.assign(role.packs[0] ?? {}, { day: [2, 1, 0] });
    });
    game.SenderService.C2S_GetContinuousTopUp();
    await player.wait(0);
    await player.tap('Box.BoxButton.List.1.Bagbtn');
    const shows = (path: string) => player.node(`Box.${path}`).visible;
    expect([shows('BoxButton.BuyAll'), shows('BoxMiddle.Progress0'), shows('BoxMiddle.Progress1')]).toEqual([
      false,
      true,
      false,
    ]);
    expect([0, 1, 2].map((i) => shows(`BoxMiddle.List.${i}.ItemBg.Box`))).toEqual([true, false, false]);
    const dots = (list: string) =>
      [0, 1, 2].map((i) => player.node(`Box.${list}.List.${i}`).nodes.some(({ name }) => name === 'RedPoint'));
    expect([dots('BoxButton'), dots('BoxMiddle')]).toEqual([
      [false, true, false],
      [false, true, false],
    ]);
    player.sent();
    await player.tap('Box.BoxUp.BuyOneBtn');
    expect([player.toasts().at(-1), player.sent()]).toEqual(['You have this pack', []]);
    await player.tap('Box.BoxMiddle.List.1.ExBtn');
    await player.wait(0);
    expect([player.sent(), dots('BoxButton')]).toEqual([['C2S_GetContinuousReward'], [false, false, false]]);
  });
});
