import { expect, test, vi } from 'vitest';
import type { Place } from '../../../server/host/place.ts';
import { HOUR, MINUTE } from '../../../server/turn/seconds.ts';
import { game } from '../../../src/core/game.ts';
import type { Tables } from '../../../src/core/tables.gen.ts';
import type { Button, Label } from '../../../src/engine/index.ts';
import type { BuildingInfo } from '../../../src/managers/town/buildingInfo.ts';
import type { BuildingInfoMessage } from '../../../src/net/proto.gen.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { PAVILION, THEATRE } from '../../harness/things.ts';

const building = (kind: number) => game.SceneManager.getBuildingDataById(kind) as BuildingInfo;

/** Opens the screen of a building, with these values in its record. The player has already seen the help. */
async function open(player: Player, kind = PAVILION, more: Partial<BuildingInfoMessage> = {}): Promise<Player> {
  const gameIntro = game.JsonTool.getExcelData('GameIntro').map(({ tipsGroup }) => tipsGroup);
  player.servers.game.say('S2C_Role_SetGameIntro', { gameIntro });
  player.servers.game.act('pat', ({ role, send }) => {
    const record = role.buildings.find(({ building_id }) => building_id === kind);
    send('S2C_PushBuildingInfo', { building_info: [Object.assign(record as BuildingInfoMessage, more)] });
  });
  await player.wait(10);
  await player.openOver('EntertainmentBuilding', building(kind).id);
  return player;
}

/** This many seconds have passed since the player last collected. */
const since = (seconds: number) => ({
  last_receive_time: Math.floor(game.ServerTimeManager.serverTime / 1000) - seconds,
});

const reward = 'Box.Score.Rank.RewardBox';

// ---- by ear ----

test('by ear, the player hears everything about a building, first the gifts that are waiting', async () => {
  const player = await open(await Player.blind({ buildings: { [PAVILION]: 4 } }));
  // The focus starts on the gifts, because some are waiting.
  const heard = [player.heard()];
  for (let entries = 0; entries < 6; entries++) {
    await player.swipe('right');
    heard.push(player.heard());
  }
  expect([...heard.slice(4), ...heard.slice(0, 4)]).toEqual([
    'Stories',
    'About the building',
    'Upgrade,level 4,double tap to look',
    'Level gifts，new',
    'How to play',
    "Building score 40,title Known by Name,0.69% of the town's score,double tap for the ranks",
    expect.stringMatching(
      /^While you were away,0 Coins,ready to collect in 29 minutes \d+ seconds,5 Coins every 10 minutes,120% of that for its rank,/,
    ),
  ]);
});

test('by ear, the player hears the stories and values of a building, and collects its level gifts', async () => {
  const place: Place = { level: 12, coins: 90_000, items: { 101001: 9, 101002: 9, 101008: 9 } };
  const player = await open(await Player.blind({ ...place, buildings: { [PAVILION]: 4 } }), PAVILION, {
    reward_record: [1],
  });
  for (let i = 0; i < 3; i++) await player.swipe('left');
  player.heard();
  await player.doubleTap();
  // The player has already heard the first story.
  expect(player.heard()).toMatch(/^Word gets round,/);
  await player.swipe('left');
  expect(player.heard()).toMatch(/^How it began,Teacher Lin/);
  await player.swipe('up');
  await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nChess Pavilion,level 4,score 40,Taste,0,Comfort,12,Joy,16$/);
  await player.swipe('up');
  await player.swipe('right');
  expect(player.heard()).toMatch(/\nUpgrade,can be upgraded,level 4,double tap to look$/);
  await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nGift for level 3,ready,8 Gems,double tap to collect$/);
  await player.doubleTap();
  expect([player.panel, player.sent()]).toEqual(['RewardDialog', ['C2S_BuildingLevelReward']]);
  await player.swipe('up');
  expect(player.heard()).toMatch(/\nGift for level 3,already collected,8 Gems$/);
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  expect(player.heard()).toBe("collected\nGift for level 5,10 Gems\nThe house isn't at this level yet");
  expect(player.sent()).toEqual([]);
  await player.swipe('up');
  expect([player.heard(), player.panel]).toEqual(['Level gifts', 'EntertainmentBuilding']);
});

test('by ear, collecting a reward moves the focus to the next one that is waiting', async () => {
  const player = await open(await Player.blind({ buildings: { [PAVILION]: 4 } }), PAVILION, since(HOUR));
  expect(player.heard()).toMatch(/^While you were away,.*double tap to collect/);
  const heard: string[] = [];
  for (const gesture of ['collect', 'open', 'collect'] as const) {
    await player.doubleTap();
    if (gesture === 'collect') await player.swipe('up');
    heard.push(player.heard().split('\n').at(-1) ?? '');
  }
  expect(heard).toEqual([
    'Level gifts，new',
    expect.stringMatching(/^Gift for level 1,ready,/),
    expect.stringMatching(/^Gift for level 3,ready,/),
  ]);
});

test('touch exploration finds the stories, the upgrade and the coins earned while away', async () => {
  const player = await open(await Player.blind({ buildings: { [PAVILION]: 4 } }), PAVILION, { reward_record: [1] });
  await player.explore('Box.Bg_2.StoryBtn4Bind');
  expect(player.heard()).toMatch(/\nWord gets round,[^\n]*$/);
  await player.explore('Box.OpenUpgradeBtn4Bind');
  expect(player.heard()).toMatch(/\nUpgrade,[^\n]*level 4,double tap to look$/);
  await player.explore(`${reward}.info1Button`);
  expect(player.heard()).toMatch(/\nWhile you were away,[^\n]*$/);
  await player.doubleTap();
  expect(player.heard()).toBe('Let it grow for half an hour');
});

// ---- by sight ----

test('by sight, the stories open at the first new one, and buttons turn them as far as the last', async () => {
  const player = await Player.sighted();
  // Forty levels, four of them with a story.
  const stories: Readonly<Record<number, number>> = { 1: 4_043_001, 10: 4_043_003, 20: 4_043_005, 30: 4_043_008 };
  const first = game.SceneManager.getBuildingLevelTable(PAVILION, 1) as Tables['BuildingLevel'];
  vi.spyOn(game.SceneManager, 'getBuildingLevelTable').mockImplementation((_, level) =>
    level > 40 ? undefined : { ...first, storyId: stories[level] ?? 0 },
  );
  // Only the levels of real houses have titles.
  expectConsole('22030');
  await open(player, PAVILION, { level: 35, reward_record: [1] });
  const words = () => player.node<Label>('Box.Bg_2.TextPanel.Label').text.split(' ', 3).join(' ');
  const told = [words()];
  for (let pages = 0; pages < 3; pages++) {
    await player.tap('Box.Bg_2.NextImg');
    told.push(words());
  }
  expect(told).toEqual(['Carpenter Shek has', 'A sparrow stole', 'One hot night,', 'One hot night,']);
  expect(player.node<Button>('Box.Bg_2.NextImg').gray).toBe(true);
  await player.tap('Box.Bg_2.Prev');
  expect(words()).toBe('A sparrow stole');
});

test('the coins earned while away can be collected after half an hour, and stop growing after eight hours', async () => {
  const player = await open(await Player.sighted(), PAVILION, since(29 * MINUTE + 58));
  const collect = () => player.node<Button>(`${reward}.RewardBtn`);
  expect(collect().gray).toBe(true);
  expect(player.texts(reward)).toContainEqual(expect.stringMatching(/^29m 5\ds\/30m$/));
  await player.tap(collect());
  expect([player.toasts(), player.sent()]).toEqual([['Let it grow for half an hour'], []]);
  await player.wait(3000);
  expect(collect().gray).toBe(false);
  await player.tap(collect());
  expect(player.sent()).toEqual(['C2S_BuildingAFKReward']);
  expect(player.texts(reward)).toContain('0');
  game.PanelManager.closeAllPanel();
  await open(player, PAVILION, since(9 * HOUR));
  expect(player.texts(reward)).toEqual(expect.arrayContaining(['105', '8h']));
  expect(player.texts('Box.Score.Rank')).toContain("It's full. Collect it!");
});

test.each([
  [12_341, 100_000, '12.35%'],
  [0, 100_000, '0.01%'],
  [7, 10_000, '0.07%'],
  [1, 0, '0.01%'],
])('%i of %i points is a share of %s', async (building_ranking_score, global_building_params, share) => {
  const player = await open(await Player.sighted(), PAVILION, { building_ranking_score, global_building_params });
  expect(player.texts('Box.Score.Rank')).toContain(share);
});

test('a building without a ranking shows no rank and earns nothing while the player is away', async () => {
  const player = await open(await Player.sighted(), THEATRE);
  expect(player.node('Box.Score.Rank').visible).toBe(false);
  expect(player.texts('Box.Box_Head')).toEqual(['Level 3 brings Grandpa Ginger']);
  // No gap is left where other buildings show their rank.
  expect(player.node('Box.Alone').visible).toBe(true);
});

test('by sight, the player collects a level gift, which then disappears from the list', async () => {
  const player = await open(await Player.sighted({ buildings: { [PAVILION]: 3 }, gems: 0 }));
  await player.tap('Box.Bg_2.RewardPageBtn');
  const gift = 'LevelReward.Bg_2.List_4';
  expect([0, 1, 2].map((row) => player.node(`${gift}.${row}.Box_Reward_1`).visible)).toEqual([true, true, false]);
  await player.tap(`${gift}.0.Box_Reward_1`);
  expect(player.node(`${gift}.0.Box_Reward_1`).visible).toBe(false);
  expect(game.ItemManager.getCurrencyCount(104)).toBe(6);
  await player.tap('LevelReward.CloseButton');
  expect(player.node('LevelReward').visible).toBe(false);
});

test('an upgrade that takes no time leads back to the building', async () => {
  const player = await open(await Player.sighted());
  await player.tap('Box.OpenUpgradeBtn');
  await player.tap('Upgrade.UpgradeBtn');
  expect([player.panel, player.texts('Box.LevelLabel')]).toEqual(['EntertainmentBuilding', ['Level 2']]);
});
