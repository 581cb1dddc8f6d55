// Nothing is paid until the player has heard the price, or seen it for a second.
import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import { type Node, stage, useRandom } from '../../../src/engine/index.ts';
import { S2CMsgDefine } from '../../../src/net/proto.gen.ts';
import { COINS, GEMS } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { SAND, STONE, TIMBER, TOKEN } from '../../harness/things.ts';
import { leaveHelp, visit } from '../../harness/visit.ts';
import { toBoard } from '../order/board.ts';

const role = (player: Player) => player.servers.game.world.role('pat', 1);

/** Returns a function that says whether gems, coins, sand, tokens or money have been paid since. */
function watchPayments(player: Player): () => boolean {
  const things = () => [GEMS, COINS].map((id) => role(player)?.currencies[id]);
  const count = () => [...things(), role(player)?.items[SAND], role(player)?.items[TOKEN]].join();
  const before = count();
  player.sent();
  return () => count() !== before || player.sent().some((name) => /BuildRechargeOrders|UseItem/.test(name));
}

async function to(player: Player, words: RegExp): Promise<void> {
  for (let i = 0; i < 40; i++) {
    await player.swipe('right');
    if (words.test(player.heard().split('\n').at(-1) ?? '')) return;
  }
  throw new Error(`There is no ${words}`);
}

/** Goes through these entries, and stays at the last one. */
async function through(player: Player, ...entries: RegExp[]): Promise<void> {
  for (const [i, entry] of entries.entries()) {
    if (i) await player.doubleTap();
    if (i) await player.wait(500);
    await leaveHelp(player);
    await to(player, entry);
  }
}

const open = (player: Player, key: PanelKey) => visit(player, key);

/** By ear: the way to an entry, and how many quick double taps from there on are too many. */
const ways: readonly (readonly [what: string, taps: number, way: (player: Player) => Promise<unknown>])[] = [
  ['a card', 2, (player) => through(player, /^Specials/, /^Privilege cards/)],
  ['all packs', 2, (player) => through(player, /^Specials/, /^Three days/)],
  ['the first gift', 2, (player) => through(player, /^Specials/, /^First purchase/)],
  ['ten draws', 2, (player) => through(player, /^Specials/, /^Festival draw/, /^Festival/, /Draw ten times/)],
  [
    'the goods of an order',
    3,
    async (player) => {
      await toBoard(player, { orders_id: 10041 });
      await player.swipe('right');
      await player.doubleTap();
      await player.wait(9000);
    },
  ],
  [
    'other goods of the pedlar',
    1,
    async (player) => {
      await open(player, 'Shop');
      await player.doubleTap();
      await to(player, /Pay for new goods/);
    },
  ],
  [
    'a new home',
    2,
    async (player) => {
      await player.openOver('Setting');
      await player.swipe('right');
      await player.doubleTap();
      await player.doubleTap();
    },
  ],
  ['an outfit', 1, (player) => through(player, /^Your Profile/, /^Player/, /^Outfits/, /^Outfits/, /Mister/)],
  ['sand', 1, (player) => player.openOver('SpeedUp', 60_000, game.ServerTimeManager.serverTime, 0, spendSand)],
];
/** Speeds up nothing that the server knows of, so it refuses. */
function spendSand(count: number): void {
  expectConsole('Received Error Message');
  game.SenderService.C2S_UseItem({ item_id: SAND, use_count: count });
}

test.each(ways)('by ear, quick double taps pay nothing until the price was heard: %s', async (_, taps, way) => {
  // The pedlar asks once more before rare goods go.
  useRandom(() => 0.5);
  const player = await Player.blind({ level: 12, gems: 5000, coins: 15_000, items: { [SAND]: 100, [TOKEN]: 10 } });
  await way(player);
  const hasPaid = watchPayments(player);
  for (let i = 0; i < taps; i++) await player.doubleTap();
  expect(hasPaid()).toBe(false);
  await player.learnPrice();
  await player.doubleTap();
  expect(hasPaid()).toBe(true);
});

test('by ear, a house can be paid for as soon as its price was heard', async () => {
  const things = { [TIMBER]: 100, [STONE]: 100 };
  const player = await Player.blind({ level: 12, coins: 9000, buildings: {}, items: things });
  await through(player, /^Buildings/, /^Build something/, /^Food/, /^Grill House/);
  const hasPaid = watchPayments(player);
  for (let i = 0; i < 2; i++) await player.doubleTap();
  expect(hasPaid()).toBe(false);
  await player.wait(3000);
  await player.doubleTap();
  expect(hasPaid()).toBe(true);
});

test.each([
  ['a card', 100, 1400],
  ['packs', 300, 560],
  ['another card', 600, 740],
])('by sight, a double click on an entry of "Specials" orders nothing: %s', async (_, scrolled, y) => {
  const player = await Player.sighted({ level: 12 });
  await player.fingers.longPress(40, { x: 60, y: 530 });
  await player.wait(1200);
  await player.fingers.drag({ x: 360, y: 1200 }, { x: 360, y: 1200 - scrolled }, { ms: 500 });
  await player.wait(1500);
  const hasPaid = watchPayments(player);
  for (let i = 0; i < 2; i++) {
    stage.touch('down', 1, 360, y);
    await player.wait(40);
    stage.touch('up', 1, 360, y);
    await player.wait(300);
  }
  expect(hasPaid()).toBe(false);
});

/** On a slow phone, it takes half a second to draw what is new. */
const drawSlowly = (player: Player) => stage.once('draw', () => player.time.stall(500));

const tap = (node: Node) => {
  const { x, y } = node.toStage(node.width / 2, node.height / 2);
  for (const type of ['down', 'up'] as const) stage.touch(type, 1, x, y);
};

test.each<[string, (player: Player) => void]>([
  ['the panel has opened', () => game.PanelManager.curCtrl?.openOver('Recharge', [1])],
  ['another page shows', (player) => tap(player.node('List_1.1.Button_List_1'))],
  ['the list has scrolled', () => stage.wheel(400, 700, -100)],
  ['the server has sent news', () => stage.raise(String(S2CMsgDefine.S2C_RechargeRecord))],
])('by sight, a slow phone lets nobody pay sooner: %s', async (_, change) => {
  const player = await Player.sighted({ level: 12 });
  await player.openOver('Recharge', 1);
  await player.wait(2000);
  const hasPaid = watchPayments(player);
  // The answer to the panel's own request would be news, too.
  player.servers.line.delay = 5000;
  change(player);
  drawSlowly(player);
  await player.time.advance(1200);
  await player.fingers.tap(player.node('Bg_2.List_2.0.Button_List_2'));
  expect(hasPaid()).toBe(false);
  await player.fingers.tap(player.node('Bg_2.List_2.0.Button_List_2'));
  expect(hasPaid()).toBe(true);
});

test('by sight, nobody pays what the next connection has just changed', async () => {
  const player = await Player.sighted({ level: 12 });
  await player.openOver('Privilege');
  await player.wait(2000);
  const hasPaid = watchPayments(player);
  const pay = () => player.fingers.tap(player.node('Box.List.0.Button_Buy'));
  // The phone is quick, and connected again after a third of a second.
  player.time.pace = 0;
  player.servers.game.close();
  await player.time.advance(700);
  expect(game.WebSocketManager.isConnected).toBe(true);
  await pay();
  expect(hasPaid()).toBe(false);
  await player.learnPrice();
  await pay();
  expect(hasPaid()).toBe(true);
});
