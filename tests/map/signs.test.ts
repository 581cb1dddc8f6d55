import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { Player } from '../harness/player.ts';

test('a sign of the town hides where a button would cut it off, and while houses are moved', async () => {
  const player = await Player.sighted({ level: 5 });
  await player.wait(1000);
  // The next plot begins below the task.
  const isHidden = () => game.BuildingManager.getUtil('Home')?.getUnlockButton()?.culled;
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
