import { afterEach, describe, expect, onTestFinished, test } from 'vitest';
import { place } from '../../../server/host/place.ts';
import type { Role } from '../../../server/turn/role.ts';
import { game } from '../../../src/core/game.ts';
import type { Tables } from '../../../src/core/tables.gen.ts';
import { type Image, type List, tweens, useRandom } from '../../../src/engine/index.ts';
import { expectConsole } from '../../harness/console.ts';
import { goOnTo } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { LANTERN_TOKEN, TOKEN } from '../../harness/things.ts';
import '../../harness/exact.ts';

const BASKET = 101;
const RIDDLES = 102;

afterEach(() => useRandom());

type Comes = typeof Player.blind;

/** Opens the panel for a player with this many tokens. */
async function enter(comes: Comes, tokens = 0, lanternTokens = 0): Promise<Player> {
  const player = await comes({ level: 8, gems: 900, items: { [TOKEN]: tokens, [LANTERN_TOKEN]: lanternTokens } });
  await player.openOver('LimitLottery');
  return player;
}

/** A fair begins, and with it a second lottery. It lasts two hours. */
async function openFair(player: Player, more: Partial<Role['limitLotteries'][number]> = {}): Promise<void> {
  const lottery = { id: RIDDLES, total: 0, bn1: 0, ten: false, log: [], ...more };
  player.servers.game.act('pat', ({ role, now }) => {
    role.limitLotteries.push({ ...lottery, st: now - 1, et: now + 7230 });
  });
  await player.wait(10);
}

/** Changes the rules of a lottery until the test ends, only for the client. */
function change(id: number, values: Partial<Tables['LimitLottery']>): void {
  const row = game.JsonTool.getExcelData('LimitLottery', id) as Tables['LimitLottery'];
  const before = { ...row };
  Object.assign(row, values);
  onTestFinished(() => void Object.assign(row, before));
}

/** The server draws these prizes, whatever was asked for. */
const draws = (player: Player, ...lotteryLog: number[]) =>
  player.servers.game.say('S2C_LimitLottery_Lottery', { lotteryLog });

const asked = (player: Player) => player.asked('C2S_LimitLottery_Lottery');

describe('by ear', () => {
  test('all prizes are heard once, in the order drawn; then the player can draw again', async () => {
    const player = await enter(Player.blind, 12);
    expect(player.heard()).toBe('Festival Basket');
    await player.doubleTap();
    await player.swipe('right');
    await player.doubleTap();
    await player.swipe('right');
    expect(player.heard().split('\n')).toEqual([
      'Prizes',
      'Draw with Festival Token',
      '1 Festival Token,Draw once,you have 12',
      '10 Festival Tokens,Draw 10 times,you have 12',
    ]);
    // Always the second prize of those that are left: three invitations, and gems.
    useRandom(() => 0.01);
    await player.learnPrice();
    await player.doubleTap();
    expect(asked(player)).toEqual({ ltype: 2, lotteryId: BASKET, num: 10 });
    await player.wait(750);
    expect(player.heard()).toBe("Let's see what you get");
    await player.wait(12_000);
    const won = player.heard();
    expect(won.match(/You received,10 Invitations,Rare quality,/g)).toHaveLength(1);
    expect(won.match(/quality/g)).toHaveLength(10);
    await player.doubleTap();
    expect(player.heard()).toBe('2 Festival Tokens,Draw 2 times,you have 2');
    await player.swipe('up');
    await player.swipe('up');
    await player.swipe('up');
    expect(player.panel).toBe('MainUI');
  });

  test('a double tap turns all cards at once, a swipe up leaves them', async () => {
    const player = await enter(Player.blind, 12);
    await player.doubleTap();
    await player.swipe('right');
    for (const isPatient of [true, false]) {
      await player.doubleTap();
      await player.swipe('right');
      await player.learnPrice();
      await player.doubleTap();
      await player.wait(4000);
      player.heard();
      player.played();
      if (isPatient) {
        await player.doubleTap();
        expect(player.heard()).toMatch(/^You received/);
        // A quick second one doesn't skip the prizes.
        await player.fingers.doubleTap();
        expect(player.heard()).toBe('');
      }
      await player.swipe('up');
      await player.wait(12_000);
      expect(player.heard()).toBe(
        isPatient ? '2 Festival Tokens,Draw 2 times,you have 2' : '10 Festival Tokens,Draw 10 times,you have 0',
      );
      expect(player.played()).not.toContain('prize');
      await player.swipe('up');
    }
  });

  test('the prizes say how many are left, and going back from the chances returns to the same entry', async () => {
    const player = await enter(Player.blind);
    await openFair(player, { log: [{ id: 201, num: 1 }] });
    player.heard();
    await player.swipe('right');
    await player.doubleTap();
    await player.doubleTap();
    for (let i = 0; i < 3; i++) await player.swipe('right');
    expect(player.heard().split('\n')).toEqual([
      'Lantern Riddles,2 hours left',
      'Prizes',
      '1 Amber Charm,Legendary,None left',
      '12 Invitations,Rare,3 left',
      '180 Gems,Epic,2 left',
      '10 Star Pins,Rare,any number',
    ]);
    for (let i = 0; i < 4; i++) await player.swipe('left');
    await player.doubleTap();
    expect(player.heard()).toMatch(/\nChances\nCan be inside,Amber Charm,Legendary, 1, Drop Rate: 0%$/);
    for (let i = 0; i < 5; i++) await player.swipe('left');
    expect(player.heard()).toMatch(/\nHourglass Sand,Fine, 1 hour, Drop Rate: 12.06%$/);
    await player.swipe('up');
    expect([player.panel, player.heard()]).toEqual(['LimitLottery', 'Chances']);
  });

  test('touch exploration finds the lotteries, the prizes, the chances and the buttons', async () => {
    const player = await enter(Player.blind, 5);
    await openFair(player);
    const found: (string | undefined)[] = [];
    for (const place of ['List_1.1', 'List_2.4', 'Draw.RightBtn', 'ContainBtn', 'Draw.RightNButton', 'List_1.0']) {
      await player.explore(`Main.${place}`);
      found.push(player.heard().split('\n').at(-1));
    }
    expect(found).toEqual([
      'Lantern Riddles,2 hours left',
      '3 Invitations,Rare,any number',
      '1 Festival Token,Draw once,you have 5',
      'Chances',
      '5 Festival Tokens,Draw 5 times,you have 5',
      'Festival Basket',
    ]);
  });

  test('the player hears when the open lottery ends', async () => {
    const player = await enter(Player.blind);
    await openFair(player);
    await player.swipe('right');
    await player.doubleTap();
    await goOnTo(player, game.ServerTimeManager.serverTime + 7_220_000);
    player.heard();
    await player.wait(15_000);
    expect(player.heard()).toMatch(/This draw is over\nFestival Basket$/);
  });

  test('after the last prize, the player is led to another lottery, or else to the main screen', async () => {
    const player = await enter(Player.blind, 1, 1);
    for (const [id, prize] of [
      [BASKET, 101],
      [RIDDLES, 201],
    ] as const)
      change(id, { limitlotterypoolId: [prize], limitlotterypoolWeight: [10_000] });
    await openFair(player);
    useRandom(() => 0);
    const drawOnce = async () => {
      await player.doubleTap();
      await player.swipe('right');
      await player.doubleTap();
      await player.learnPrice();
      player.heard();
      await player.doubleTap();
      await player.wait(6000);
    };
    await drawOnce();
    expect(player.heard()).toMatch(/\nThis draw is over,You received,1 Festival Mask,/);
    await player.doubleTap();
    await player.wait(2000);
    expect(player.heard()).toBe('This draw is over\nLantern Riddles,2 hours left');
    await drawOnce();
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toBe('No lucky baskets are left. Here is the main screen.');
    await player.wait(4000);
    expect(player.panel).toBe('MainUI');
    expect(game.LotteryManager.getAvailableLimitLotteryList()).toEqual([]);
  });
});

describe('by sight', () => {
  const shown = (player: Player, places: number) =>
    Array.from({ length: places }, (_, i) => player.node(`Reward.Ten.Item_${i}.Bg`).visible);
  const confirm = (player: Player) => player.node('Reward.Ten.ConfirmBtn').visible;

  test('three cards turn one after the other, and a tap on one describes its prize', async () => {
    const player = await enter(Player.sighted, 3);
    draws(player, 104, 101, 105);
    await player.wait(750);
    player.played();
    const seen: unknown[] = [];
    for (let i = 0; i < 7; i++) {
      seen.push([player.played(), shown(player, 4).filter(Boolean).length, confirm(player)]);
      await player.wait(300);
    }
    expect(seen).toEqual([
      [[], 0, false],
      [['prize'], 0, false],
      [[], 1, false],
      [['fine_prize'], 1, false],
      [[], 2, false],
      [['prize'], 2, false],
      [[], 3, true],
    ]);
    expect(player.node<Image>('Reward.Ten.Item_3').skin).toBe(player.node<Image>('Reward.Ten.Item_9').skin);
    await player.tap('Reward.Ten.Item_1.ItemBtn_1');
    expect([player.panel, player.texts()]).toEqual(['Dialog', expect.arrayContaining(['Festival Mask'])]);
    await player.tap('GainBox.CloseGainButton');
    expect([player.panel, shown(player, 3)]).toEqual(['LimitLottery', [true, true, true]]);
    await player.tap('Reward.Ten.ConfirmBtn');
    expect([player.node('Reward').visible, player.node('Main.Draw').visible]).toEqual([false, true]);
  });

  test('a tap turns all cards at once, and no sound follows later', async () => {
    const player = await enter(Player.sighted, 3);
    draws(player, 104, 101, 105);
    await player.wait(950);
    player.played();
    await player.tap('Reward.Ten.Item_2');
    expect([shown(player, 3), confirm(player)]).toEqual([[true, true, true], true]);
    await player.wait(5000);
    expect([player.played(), player.panel]).toEqual([[], 'LimitLottery']);
  });

  test('touches are blocked until the prizes come, but no longer once the panel has closed', async () => {
    const player = await enter(Player.sighted, 3);
    const cover = player.node('Main.CoverBox');
    const figure = player.node('Main.List_1.0.Role');
    expect(tweens.moves(figure)).toBe(true);
    await player.learnPrice();
    await player.tap('Main.Draw.RightBtn');
    expect(cover.nodes).toHaveLength(1);
    await expect(player.tap('Main.List_2.0')).rejects.toThrow('TouchBlocker covers it');
    game.PanelManager.closeAllPanel();
    expect([cover.nodes, tweens.moves(figure)]).toEqual([[], false]);
    await player.wait(5000);
    expect(player.panel).toBe('RewardDialog');
    await player.fingers.longPress(50, { x: 20, y: 20 });
    await player.openOver('LimitLottery');
    await player.tap('Main.List_2.0.Button_List_2');
    expect(player.panel).toBe('Dialog');
  });

  test.each([
    // The player's tokens, the price of a draw, the number on the button, and the result.
    [7, 1, '7', 7],
    [12, 1, '10', 10],
    [3, 5, '50', 'Not enough: Festival Token'],
    [0, 1, '10', '0/10'],
  ])('with %i tokens, at %i for a draw, the player draws up to ten times', async (tokens, price, says, comes) => {
    const player = await enter(Player.sighted, tokens);
    change(BASKET, { item2costCount: [price] });
    expect(player.node('Main.Draw.SelectBtn_10.Image').visible).toBe(false);
    await player.tap('Main.Draw.SelectBtn_10');
    expect(player.node('Main.Draw.SelectBtn_10.Image').visible).toBe(true);
    expect(player.texts('Main.Draw.RightBtn')[1]).toMatch(new RegExp(` ${says}$`));
    await player.learnPrice();
    await player.tap('Main.Draw.RightBtn');
    if (typeof comes === 'number') expect(asked(player)?.num).toBe(comes);
    else {
      expect([...player.texts(), ...player.toasts()].join().replace(/<.*?>/g, '')).toContain(comes);
      expect(asked(player)).toBeUndefined();
    }
  });

  const refuse = (player: Player) => {
    expectConsole('"error_code":203');
    player.servers.game.say('S2C_ErrorResponse', { error_code: 203 });
  };
  test.each([
    ['was refused', refuse],
    ['was lost with the connection', (player: Player) => player.servers.game.close()],
  ])('a second draw only goes out once the first one %s', async (_, lose) => {
    const player = await enter(Player.sighted, 5);
    player.servers.game.hold('S2C_LimitLottery_Lottery');
    await player.learnPrice();
    await player.tap('Main.Draw.RightBtn');
    await player.wait(300);
    await player.tap('Main.Draw.RightBtn');
    expect(player.sent()).toEqual(['C2S_LimitLottery_Lottery']);
    lose(player);
    await player.wait(5000);
    // The prizes are shown all the same.
    expect(player.panel).toBe('RewardDialog');
    await player.fingers.longPress(50, { x: 20, y: 20 });
    await player.learnPrice();
    player.sent();
    expect([player.panel, player.texts('Currency')]).toEqual(['LimitLottery', ['4']]);
    await player.tap('Main.Draw.RightBtn');
    expect(player.sent()).toEqual(['C2S_LimitLottery_Lottery']);
  });

  test('the switch for several draws shows its new state, even if the reply was lost', async () => {
    const player = await enter(Player.sighted, 12);
    player.servers.game.hold('S2C_pushLimitLotteryInfo');
    await player.tap('Main.Draw.SelectBtn_10');
    player.servers.game.close();
    await player.wait(5000);
    expect(player.texts('Main.Draw.RightBtn')[1]).toMatch(/ 10$/);
  });

  test('the left button has its own price for each draw, and disappears after the last one', async () => {
    const player = await enter(Player.sighted, 5);
    const price = { item1costType: [1, 1], item1costId: [104, 104], item1costCount: [10, 20] };
    change(BASKET, { button1Count: 3, ...price });
    const draw = async (bn1: number) => {
      await player.change(({ role }) => {
        for (const lottery of role.limitLotteries) lottery.bn1 = bn1;
      });
      return player.texts('Main.Draw.LeftBtn').map((text) => text.replace(/<.*?>/g, '').trim());
    };
    expect([await draw(1), await draw(2), await draw(3)]).toEqual([
      ['Draw once', '20', '2 left'],
      ['Draw once', '20', '1 left'],
      [],
    ]);
    await draw(2);
    await player.learnPrice();
    // The server knows of no such button.
    expectConsole('"error_code":212');
    await player.tap('Main.Draw.LeftBtn');
    expect(asked(player)).toEqual({ ltype: 1, lotteryId: BASKET, num: 1 });
  });

  test('the chosen lottery stays open under a box; if it has ended meanwhile, another one opens', async () => {
    const player = await enter(Player.sighted);
    await openFair(player);
    const title = () => player.texts('Main.Title')[0];
    await player.tap('Main.List_1.1.Button_List_1');
    await player.tap('Main.ContainBtn');
    await player.tap('ContainBox.CancelButton');
    expect([title(), player.node<List>('Main.List_1').array.length]).toEqual(['Lantern Riddles', 2]);
    expect(player.texts('Main.List_1.1.Time')[0]).toMatch(/2h/);
    await player.tap('Main.ContainBtn');
    await goOnTo(player, game.ServerTimeManager.serverTime + 7_300_000);
    await player.tap('ContainBox.CancelButton');
    expect(title()).toBe('Festival Basket');
  });

  test('a lottery that ends disappears once its prizes have been seen, and the panel closes with the last one', async () => {
    const player = await enter(Player.sighted, 0, 1);
    await openFair(player);
    await player.tap('Main.List_1.1.Button_List_1');
    await goOnTo(player, game.ServerTimeManager.serverTime + 7_220_000);
    await player.learnPrice();
    await player.tap('Main.Draw.RightBtn');
    await player.wait(20_000);
    expect(player.node('Reward.One').visible).toBe(true);
    await player.tap('Reward.One.ConfirmBtn');
    expect([player.texts('Main.Title'), player.node<List>('Main.List_1').array.length]).toEqual([
      ['Festival Basket'],
      1,
    ]);
    const now = Math.floor(game.ServerTimeManager.serverTime / 1000);
    const last = { id: BASKET, total: 0, bn1: 0, ten: false, log: [], st: now - 1, et: now + 5 };
    player.servers.game.say('S2C_pushLimitLotteryInfo', { lotteryList: [last] });
    await player.wait(6000);
    expect([player.panel, player.toasts()]).toEqual(['MainUI', ['All prizes are gone. Come back another day!']]);
  });

  test('the panel opens with the requested lottery; without any lottery, it leads to the main screen', async () => {
    const player = await enter(Player.sighted);
    await openFair(player);
    await player.tap('BackButton');
    game.PanelManager.curCtrl?.openOver('LimitLottery', 1);
    expect(player.texts('Main.Title')).toEqual(['Lantern Riddles']);
    player.servers.game.say('S2C_pushLimitLotteryInfo', {});
    await player.wait(10);
    await player.tap('BackButton');
    await player.openOver('LimitLottery');
    expect([player.panel, player.toasts()]).toEqual(['MainUI', ['All prizes are gone. Come back another day!']]);
  });

  test('level 5 announces the festival basket and leads to it, even during a fair', async () => {
    const player = await Player.sighted({ level: 4 });
    await openFair(player);
    player.servers.game.act('pat', place({ level: 5 }));
    await player.wait(300);
    await player.tap('FunctionOpen.Bottom.BackButton');
    expect(player.texts('LimitLottery.Title')).toEqual(['Festival Basket']);
    await player.tap('LimitLottery.OpenLimitLotteryBtn');
    expect([player.panel, player.texts('Main.Title')]).toEqual(['LimitLottery', ['Festival Basket']]);
  });
});
