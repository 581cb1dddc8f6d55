import { parse } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { whole } from '../../server/turn/messages.ts';
import { MINUTE } from '../../server/turn/seconds.ts';
import { game } from '../../src/core/game.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { type Image, type Node, Skeleton } from '../../src/engine/index.ts';
import type { BuildingInfoMessage, ProduceLineInfo, ProduceQueueInfo } from '../../src/net/proto.gen.ts';
import { Player } from '../harness/player.ts';
import { KITCHEN, ORDER_BOARD, PANCAKES, PAVILION, SCHOOL, STALL, THEATRE } from '../harness/things.ts';
import { build, ground, rebuild, town } from './living.ts';

const now = () => Math.floor(game.ServerTimeManager.serverTime / 1000);

/** A production line with one product, which is being made (1) or finished (2). */
function line(produce_line_id: number, produce_state?: 1 | 2): ProduceLineInfo {
  const item = { products_id: PANCAKES, produce_state, produce_time: now() };
  const produce_queue = produce_state ? [whole<ProduceQueueInfo>('ProduceQueueInfo', item)] : [];
  return whole<ProduceLineInfo>('ProduceLineInfo', { produce_line_id, produce_queue });
}

/** One building of a kind, and nothing else but the first ones. */
const put = (player: Player, kind: number, record: Partial<BuildingInfoMessage>) =>
  rebuild(player, (role) => {
    role.buildings = role.buildings.filter(({ building_id: id }) => id !== kind && (id < KITCHEN || id === SCHOOL));
    build(role, kind, 26, 26, { building_seq_id: 99, ...record });
  });

/** A player by sight whose town has one more building, in the middle of the screen. */
async function stand(kind: number, more: () => Partial<BuildingInfoMessage> = () => ({})): Promise<Player> {
  const player = await Player.sighted();
  const record = { last_receive_time: now(), produce_line: [], ...more() };
  await put(player, kind, record);
  look(kind);
  return player;
}

const look = (kind: number) => game.BuildingManager.setViewPortByBuildingId(kind);
const part = (kind: number, name: string) => town().getBuildingByDataId(kind)?.sprite.made(name);

/** The picture in a bubble that shows. */
function bubble(kind: number, name: string): string | undefined {
  const node = part(kind, name);
  return node?.visible ? parse((node.child('Icon') as Image).skin).name : undefined;
}

test('tapping a finished product collects it, together with the idle reward of the building', async () => {
  const player = await stand(KITCHEN, () => ({
    produce_line: [line(100801, 1), line(100802, 2)],
    last_receive_time: now() - 31 * MINUTE,
  }));
  expect(bubble(KITCHEN, 'Product_Recive')).toBe('pancake');
  await player.tap(part(KITCHEN, 'Product_Recive'));
  expect(player.sent()).toEqual(['C2S_ProductHarvest', 'C2S_BuildingAFKReward']);
  expect([player.played().includes('harvest'), bubble(KITCHEN, 'Product_Recive')]).toEqual([true, undefined]);
});

test('on a slow connection a tap on a sign over a building is followed by "One moment"', async () => {
  const player = await stand(KITCHEN, () => ({ produce_line: [line(100801, 2)] }));
  player.servers.line.delay = 1200;
  await player.tap(part(KITCHEN, 'Product_Recive'));
  await player.time.advance(1000);
  expect(player.toasts()).toEqual(['One moment']);
});

test('a player who collects more than the warehouse holds is told at once that it is full', async () => {
  const player = await Player.sighted({ items: { [PANCAKES]: 149 } });
  await put(player, KITCHEN, { produce_line: [line(100801, 2), line(100802, 2)], last_receive_time: now() });
  look(KITCHEN);
  await player.tap(part(KITCHEN, 'Product_Recive'));
  expect(player.toasts()).toContain('The warehouse is full. Make room first');
  expect(bubble(KITCHEN, 'Product_Recive')).toBe('pancake');
});

test('an idle reward shows after half an hour, without a message from the server', async () => {
  const player = await stand(KITCHEN, () => ({ last_receive_time: now() - 29 * MINUTE - 50 }));
  await player.wait(9000);
  expect(bubble(KITCHEN, 'Product_Recive')).toBeUndefined();
  await player.wait(2000);
  expect(bubble(KITCHEN, 'Product_Recive')).toBe('coin');
});

test('a bubble shows a gift rather than the idle reward, which the first tap collects', async () => {
  const player = await stand(PAVILION, () => ({ last_receive_time: now() - 31 * MINUTE }));
  expect(bubble(PAVILION, 'Other_Bubble')).toBe('prize');
  await player.tap(part(PAVILION, 'Other_Bubble'));
  expect([player.panel, player.sent()]).toEqual(['MainUI', ['C2S_BuildingAFKReward']]);
  await player.tap(part(PAVILION, 'Other_Bubble'));
  expect(player.panel).not.toBe('MainUI');
});

test.each([
  ['under construction', KITCHEN, { state: 1 }],
  ['during its upgrade', KITCHEN, { state: 2 }],
  ['during its upgrade', PAVILION, { state: 2 }],
  ['in ruins', THEATRE, { fixed: false }],
])('a building %s has no bubble', async (_, kind, more) => {
  await stand(kind, () => ({ ...more, produce_line: [line(100801, 2)], build_time: now() }));
  expect([bubble(kind, 'Product_Recive'), bubble(kind, 'Other_Bubble')]).toEqual([undefined, undefined]);
});

test('a bubble disappears as soon as the upgrade of its building begins', async () => {
  const player = await stand(KITCHEN, () => ({ last_receive_time: now() - 31 * MINUTE, level: 2 }));
  expect(bubble(KITCHEN, 'Product_Recive')).toBe('coin');
  const { id = 0 } = game.SceneManager.getBuildingDataById(KITCHEN) ?? {};
  player.servers.game.act('pat', ({ role, send }) => {
    const record = role.buildings.find(({ building_seq_id }) => building_seq_id === id) as BuildingInfoMessage;
    send('S2C_BuildingUpLevel', { building_info: Object.assign(record, { state: 2, build_time: now() }) });
  });
  await player.wait(3000);
  expect(bubble(KITCHEN, 'Product_Recive')).toBeUndefined();
});

test('while buildings are moved or chosen, only products can be collected', async () => {
  const player = await stand(PAVILION, () => ({ last_receive_time: now() - 31 * MINUTE }));
  await player.goTo('CreateBuilding');
  player.sent();
  // The catalogue lies above.
  ground().y += 900;
  await player.tap(part(PAVILION, 'Other_Bubble'));
  expect([player.panel, player.sent()]).toEqual(['CreateBuilding', []]);
});

test('the order board, the school and the stall say when something waits', async () => {
  const player = await Player.sighted();
  const { updateOrderBubbleState, updateOrderState, updateSchoolState, updateStallState } = game.BuildingManager;
  vi.spyOn(game.OrderManager, 'hasDeliverableOrder').mockReturnValue(true);
  vi.spyOn(game.CareerManager, 'checkStudyFinish').mockReturnValue(true);
  const profit = vi.spyOn(game.StallManager, 'getAllGoodsProfit');
  profit.mockReturnValue({ current: { coin: 5, diamond: 0 }, delta: { coin: 0, diamond: 0 } });
  updateOrderState();
  updateSchoolState();
  updateStallState();
  const ready = () => [ORDER_BOARD, SCHOOL].map((kind) => bubble(kind, 'Building_School'));
  expect(ready()).toEqual(['ready', 'ready']);
  town().updateBuildingList();
  expect(ready()).toEqual(['ready', 'ready']);
  const ask = vi.spyOn(game.SenderService, 'C2S_GetOrdersList').mockReturnValue();
  look(ORDER_BOARD);
  await player.tap(part(ORDER_BOARD, 'Building_School'));
  expect(ask).toHaveBeenCalledTimes(1);
  updateOrderBubbleState(false);
  expect(bubble(ORDER_BOARD, 'Building_School')).toBeUndefined();
  await player.wait(1000);
  expect(bubble(STALL, 'Other_Bubble')).toBe('coin');
  profit.mockReturnValue({ current: { coin: 0, diamond: 0 }, delta: { coin: 0, diamond: 0 } });
  await player.wait(1000);
  expect(bubble(STALL, 'Other_Bubble')).toBeUndefined();
});

test('a kitchen at work steams, and a cat sleeps beside one that rests', async () => {
  const player = await stand(KITCHEN, () => ({ produce_line: [line(100801, 1)] }));
  const shown = () => ['Interval_Spine', 'Product_Idle_Spine'].map((name) => !!part(KITCHEN, name)?.visible);
  expect(shown()).toEqual([true, false]);
  await put(player, KITCHEN, { produce_line: [line(100801)] });
  expect(shown()).toEqual([false, true]);
});

test('the sign of a building follows its rank, and is hidden during construction', async () => {
  const player = await stand(KITCHEN);
  const sign = () => part(KITCHEN, 'BuildingLevel') as Image;
  const before = sign().skin;
  const rise = () => player.servers.game.say('S2C_GetRankList', { building_id: KITCHEN, self_rank: 1 });
  rise();
  await player.wait(0);
  expect([sign().skin === before, sign().visible]).toEqual([false, true]);
  await put(player, KITCHEN, { state: 2, build_time: now() });
  rise();
  await player.wait(0);
  expect(sign().visible).toBe(false);
});

// ---- the ribbon ----

const popups = (): Node[] => game.Main.canvas.nodes.filter(({ name }) => name === 'BigIndexAnim');

/** Cuts the ribbon of a building whose work is over. */
async function finish(kind: number, level: number, state: 1 | 2, comes = Player.sighted): Promise<Player> {
  const player = await comes();
  const record = { level, state, build_time: now() - 99_999, produce_line: [] };
  await put(player, kind, record);
  const building = town().getBuildingByDataId(kind);
  if (building) game.BuildingManager.buildingFinish(building);
  await player.wait(100);
  return player;
}

test('cutting a ribbon shows the new level, and then once what the town has gained', async () => {
  const player = await finish(PAVILION, 3, 2);
  expect(player.asked('C2S_ConstructionStop')).toMatchObject({ upgrade: true });
  expect(part(PAVILION, 'BuildingLevel')?.child('Label')).toMatchObject({ text: '4' });
  expect(part(PAVILION, 'Ribbon_Cutting_Button')?.visible).toBe(false);
  // No touch counts while the sparks fly.
  await player.fingers.longPress(50, { x: 360, y: 700 });
  expect([popups().length, player.played().includes('refuse')]).toEqual([0, true]);
  await player.wait(1000);
  const [popup] = popups();
  expect(popup?.find('Main.List')).toMatchObject({ array: [{ Score: '+3' }, { Score: '+4' }] });
  await player.wait(6000);
  expect(popups()).toEqual([]);
});

test('several ribbons can be cut in a row, and the gains of all show after the last one', async () => {
  const player = await Player.sighted();
  const record = { level: 3, state: 2, build_time: now() - 99_999, produce_line: [] };
  await put(player, PAVILION, record);
  await rebuild(player, (role) => build(role, KITCHEN, 30, 26, { building_seq_id: 98, ...record }));
  const cut = async (kind: number) => {
    const building = town().getBuildingByDataId(kind);
    if (building) game.BuildingManager.buildingFinish(building);
    await player.wait(200);
  };
  await cut(PAVILION);
  expect(game.TouchHandler.getTouchType()).toBe(TouchType.Common);
  await player.wait(1500);
  expect(popups()).toEqual([]);
  await cut(KITCHEN);
  await player.wait(1500);
  expect(popups()[0]?.find('Main.List')).toMatchObject({ array: [{ Score: '+3' }, { Score: '+3' }, { Score: '+4' }] });
});

test('the screen is unlocked after five seconds, even if the sparks never end', async () => {
  const play = vi.spyOn(Skeleton.prototype, 'play').mockReturnValue();
  onTestFinished(() => play.mockRestore());
  const player = await finish(KITCHEN, 1, 1);
  await player.wait(4800);
  expect([popups().length, game.TouchHandler.getTouchType()]).toEqual([0, TouchType.Lock]);
  await player.wait(200);
  expect([popups().length, game.TouchHandler.getTouchType()]).toEqual([1, TouchType.Common]);
});

test('in play by ear a cut ribbon locks nothing', async () => {
  const player = await finish(KITCHEN, 1, 1, Player.blind);
  expect(game.AccessHandler.getTouchType()).toBe(TouchType.Accessibility);
  await player.wait(1000);
  // A building that makes things adds to the score alone.
  expect(popups().map((popup) => popup.find('Main.List'))).toMatchObject([{ array: [{ Score: '+3' }] }]);
});
