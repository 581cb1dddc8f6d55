import { expect, test } from 'vitest';
import { complete, type Place, place } from '../../../server/host/place.ts';
import { HOUR } from '../../../server/turn/seconds.ts';
import { game } from '../../../src/core/game.ts';
import { Player } from '../../harness/player.ts';
import { GARDEN, PAVILION } from '../../harness/things.ts';

const pages = [
  ['Product', GARDEN, 'Production.Score.Rank'],
  ['EntertainmentBuilding', PAVILION, 'Box.Score.Rank'],
] as const;

const first = (kind: number): Place => ({ level: 60, buildings: { [kind]: 20 } });

/** Opens the page of a building whose idle reward is full. */
async function open(player: Player, page: (typeof pages)[number][0], kind: number): Promise<void> {
  await player.change(({ role, now }) => {
    role.info.gameIntro = game.JsonTool.getExcelData('GameIntro').map(({ tipsGroup }) => tipsGroup);
    for (const building of role.buildings) building.last_receive_time = now - 9 * HOUR;
  });
  await breakOff(player);
  await player.openOver(page, game.SceneManager.getBuildingDataById(kind)?.id ?? 0);
}

/** The connection breaks, and others `overtake` this kind of building before the player is back. */
async function breakOff(player: Player, overtake?: number): Promise<void> {
  player.servers.game.close();
  for (const name of overtake ? ['Bob', 'Eve', 'Sam', 'Zoe'] : [])
    player.servers.game.act(name.toLowerCase(), place({ ...complete, ...first(overtake ?? 0), name, level: 61 }));
  await player.wait(3000);
}

test.each(pages)('%s shows the idle reward for the rank after a break of the connection', async (page, kind, rank) => {
  const player = await Player.sighted(first(kind));
  await open(player, page, kind);
  expect(player.texts(rank)).toEqual(expect.arrayContaining(['Best in Town', '2.02K', '200%']));
  await breakOff(player, kind);
  expect(player.texts(rank)).toEqual(expect.arrayContaining(['Known by Name', '1.21K', '120%']));
  await player.tap(`${rank}.RewardBox.RewardBtn`);
  expect([player.panel, game.ItemManager.getCurrencyCount(102)]).toEqual([page, 25_000 + 1209]);
});

test.each(pages)('by ear, %s says the idle reward again only if the rank has changed it', async (page, kind, rank) => {
  const player = await Player.blind(first(kind));
  await open(player, page, kind);
  await player.explore(`${rank}.RewardBox.RewardBtn`);
  await player.heardOut();
  await breakOff(player);
  expect(player.heard()).toBe('');
  await breakOff(player, kind);
  expect(player.heard()).toMatch(/^While you were away,1209 Coins,it is full,[^\n]*$/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^You received,1209 Coins,/);
});
