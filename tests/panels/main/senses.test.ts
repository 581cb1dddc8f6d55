import { expect, test } from 'vitest';
import { tellSurely } from '../../../server/features/winnings.ts';
import { game } from '../../../src/core/game.ts';
import { Node } from '../../../src/engine/index.ts';
import type { Building } from '../../../src/map/Building.ts';
import { ORDER_BOARD } from '../../../src/rules/buildingKinds.ts';
import { item } from '../../../src/rules/things.ts';
import { Player } from '../../harness/player.ts';
import { GARDEN, KITCHEN, TIMBER } from '../../harness/things.ts';
import { building, home, learnAll, settle, swipeTo } from './town.ts';

/** Adds a node in the middle of the ground under a building, for a finger to find. */
const middleOf = (id: number): Node =>
  (home().getBuildingByDataId(id) as Building).sprite.add(Object.assign(new Node(), { y: -90 }));

test('the player can switch between play by ear and by sight at any time, and goes on at once', async () => {
  const player = await Player.blind();
  await swipeTo(player, 'Switch to playing by sight');
  await player.doubleTap();
  await player.doubleTap();
  await player.wait(3000);
  expect(player.heard()).toMatch(/\nYou now play by sight$/);
  await player.tap('BottomUI.Bg.List_1.4.Button_List_1');
  await player.tap('BottomUI.ButtonBox.List_2.7.Button_List_2');
  expect([player.panel, player.heard()]).toEqual(['Setting', '']);
  game.PanelManager.closeAllPanel();
  await player.wait(300);

  await player.tap('TopUI.EyeBtn');
  await player.tap('TextBox.Confirm');
  await player.wait(3000);
  expect(player.heard()).toBe('You now play by ear\nYour Profile，new');
  await swipeTo(player, 'Buildings');
  await player.doubleTap();
  await player.doubleTap();
  expect(player.heard()).toContain('Order Board,an order can be delivered');
});

test('by ear: touch exploration finds buttons, numbers and buildings, and a double tap opens what it found', async () => {
  const player = await Player.blind();
  await learnAll(player);
  await settle(player, [building(1, KITCHEN, 30, 30), building(2, GARDEN, 30, 26)]);
  game.BuildingManager.setViewPortByBuildingId(KITCHEN);
  const found = async (place: string | Node) => {
    await player.explore(place);
    return player.heard().split('\n').at(-1);
  };
  expect(await found('RightUI.List_5.1.Button_List_5')).toMatch(/^Build something new/);
  expect(await found('BottomUI.TaskBox.TaskBtn')).toMatch(/^Main task,/);
  expect(await found('RightUI.Currency.Image_1')).toMatch(/^Coins: \d+$/);
  expect(await found(middleOf(KITCHEN))).toMatch(/^Snack Kitchen,/);
  await player.doubleTap();
  expect(player.panel).toBe('Product');
});

test('by ear: touch exploration finds buildings that are not open yet, and says which level opens them', async () => {
  const player = await Player.blind({ level: 1 });
  game.BuildingManager.setViewPortByBuildingId(ORDER_BOARD);
  await player.explore(middleOf(ORDER_BOARD));
  expect(player.heard().split('\n').at(-1)).toMatch(/^Order Board,.*level 2/);
});

test('by ear: touch exploration finds a building by its bubble, too, and moving between the two does not repeat it', async () => {
  const player = await Player.blind();
  await learnAll(player);
  await settle(player, [building(1, KITCHEN, 30, 30, { last_receive_time: 1 })]);
  game.BuildingManager.setViewPortByBuildingId(KITCHEN);
  const bubble = home().getBuildingByDataId(KITCHEN)?.sprite.made('Product_Recive');
  expect(bubble?.visible).toBe(true);
  await player.explore(bubble);
  expect(player.heard()).toMatch(/\nSnack Kitchen,.*$/);
  await player.wait(5000);
  await player.explore(middleOf(KITCHEN), bubble);
  expect(player.heard().match(/^Snack Kitchen/gm)).toHaveLength(1);
});

/** A player at the finished garden, in the list of buildings. */
async function atRibbon(): Promise<Player> {
  const player = await Player.blind();
  const done = { state: 1, build_time: 1 };
  await settle(player, [building(2, KITCHEN, 33, 33), building(1, GARDEN, 30, 30, done)]);
  for (let levels = 0; levels < 2; levels++) await player.doubleTap();
  return player;
}

test('by ear: a finished building comes first in the list of buildings, where a double tap cuts its ribbon', async () => {
  const player = await atRibbon();
  expect(player.heard()).toMatch(/\nKitchen Garden,the work is done,double tap to cut the ribbon$/);
  player.servers.game.hold('S2C_ErrorResponse');
  await player.doubleTap();
  expect([player.sent(), player.played()]).toEqual([['C2S_ConstructionStop'], expect.arrayContaining(['opened'])]);
  player.servers.game.say('S2C_ConstructionStop', { building_info: building(1, GARDEN, 30, 30) });
  await player.wait(5000);
  expect(player.heard()).toMatch(/You cut the ribbon\. Well done!\nKitchen Garden,score 10,idle/);
});

test('by ear: after a ribbon, a reward that has come meanwhile is told at once', async () => {
  const player = await atRibbon();
  player.heard();
  player.servers.game.say('S2C_ConstructionStop', { building_info: building(1, GARDEN, 30, 30) });
  await player.change((turn) => void tellSurely(turn, item(TIMBER, 1)));
  await player.wait(5000);
  expect(player.heard()).toMatch(/^You cut the ribbon\. Well done!\nYou received,1 Timber,/);
});
