import { expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import { game } from '../../src/core/game.ts';
import { type Node, stage } from '../../src/engine/index.ts';
import { Player } from '../harness/player.ts';
import { GARDEN, KITCHEN, THEATRE } from '../harness/things.ts';
import { building, cornerOf, home, settle } from '../panels/main/town.ts';

test('a sign on the map is hidden where a button would cover part of it, and while buildings are moved', async () => {
  const player = await Player.sighted({ level: 5 });
  await player.wait(1000);
  // The next plot begins below the task.
  const isHidden = () => game.BuildingManager.getUtil('Home')?.getUnlockButton()?.veiled;
  expect(isHidden()).toBe(true);
  await player.fingers.drag({ x: 360, y: 500 }, { x: 360, y: 300 }, { hold: 200 });
  expect(isHidden()).toBe(false);
  await player.openOver('Setting');
  expect(isHidden()).toBe(false);
  game.PanelManager.closeAllPanel();
  await player.wait(0);
  await player.tap('RightUI.List_5.0.Button_List_5');
  expect(isHidden()).toBe(true);
});

test('a sign at the edge of the screen shows only if at least half of it is in view', async () => {
  const player = await Player.sighted({ level: 5 });
  await player.wait(1000);
  await player.fingers.drag({ x: 360, y: 800 }, { x: 360, y: 300 }, { hold: 200 });
  const sign = game.BuildingManager.getUtil('Home')?.getUnlockButton() as Node;
  const middle = () => sign.toStage(sign.width / 2, 0).x;
  for (const [beyond, isHidden] of [
    [-150, false],
    [10, true],
  ] as const) {
    const way = stage.width + beyond - middle();
    await player.fingers.drag({ x: 200, y: 500 }, { x: 200 + way, y: 500 }, { hold: 200 });
    await player.wait(1000);
    expect([Math.round(middle() - stage.width), sign.veiled]).toEqual([beyond, isHidden]);
  }
});

test('a ruin that is tapped below the purse can be repaired by its sign', async () => {
  const player = await Player.sighted({ level: 4 });
  await settle(player, [building(3, THEATRE, 18, 30, { fixed: false })]);
  player.servers.game.act('pat', place({ task: 1000018 }));
  cornerOf(THEATRE);
  await player.fingers.drag({ x: 300, y: 700 }, { x: 440, y: 270 }, { hold: 200 });
  const ruin = home().getBuildingByDataId(THEATRE)?.sprite as Node;
  await player.fingers.longPress(50, ruin.toStage(0, -40));
  await player.wait(2000);
  await player.tap(ruin.child('BubbleBox')?.child('BuildingFixButton') as Node);
  expect(player.node('ConsumeBox').visible).toBe(true);
});

test('no building names flash when the town is dragged while buildings are moved', async () => {
  const player = await Player.sighted({ level: 5 });
  await player.tap('RightUI.List_5.0.Button_List_5');
  const ruin = home().getBuildingByDataId(THEATRE)?.sprite as Node;
  stage.touch('down', 1, 360, 900);
  await player.wait(300);
  stage.touch('move', 1, 360, 880);
  await player.wait(100);
  expect([ruin.child('Name')?.visible, ruin.child('Name')?.veiled]).toEqual([true, true]);
  stage.touch('up', 1, 360, 880);
});

test('through the transparent part of a ribbon a finger presses the bubble of the building behind it', async () => {
  const player = await Player.sighted({ level: 5 });
  const last_receive_time = game.ServerTimeManager.serverTime / 1000 - 7200;
  await settle(player, [
    building(2, KITCHEN, 26, 26, { last_receive_time }),
    building(3, GARDEN, 30, 28, { state: 1, build_time: last_receive_time }),
  ]);
  await player.wait(1000);
  cornerOf(KITCHEN);
  const ribbon = home().getBuildingById(3)?.sprite.find('Ribbon_Cutting_Button') as Node;
  await player.fingers.longPress(50, ribbon.toStage(8, 8));
  expect(player.sent()).toEqual(['C2S_BuildingAFKReward']);
  await player.tap(ribbon);
  expect(player.sent()).toEqual(['C2S_ConstructionStop']);
});
