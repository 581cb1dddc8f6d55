import { expect, test } from 'vitest';
import type { Place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import type { Button, List } from '../../../src/engine/index.ts';
import type { BuildingInfo } from '../../../src/managers/town/buildingInfo.ts';
import { Player } from '../../harness/player.ts';
import { KITCHEN, PAVILION, SUGAR_BENCH, THEATRE } from '../../harness/things.ts';

const NOODLES = 1011;

/** The materials of all upgrades. */
const materials = { 101001: 9, 101002: 9, 101003: 9, 101008: 9, 101011: 9 };
const rich: Place = { level: 12, coins: 90_000, items: materials };

const building = (kind: number) => game.SceneManager.getBuildingDataById(kind) as BuildingInfo;
const open = (player: Player, kind: number) => player.openOver('UpgradeBuilding', building(kind).id);
const confirm = (player: Player) => player.tap('Upgrade.UpgradeBtn');

test('by ear, the player hears what the next level brings and costs, and confirms before the work begins', async () => {
  const player = await Player.blind({ ...rich, buildings: { [PAVILION]: 2 } });
  // Buildings, All buildings
  for (const _ of [1, 2]) await player.doubleTap();
  while (!player.heard().startsWith('Chess Pavilion')) await player.swipe('right');
  await open(player, PAVILION);
  expect(player.heard()).toBe(
    'Upgrade,to level 3,comfort from 6 to 9,joy from 8 to 12,score from 20 to 30,4 Coins every 10 minutes,' +
      'You need,490 Coins,1 Stone,Double tap to confirm,Swipe up to go back',
  );
  await player.doubleTap();
  expect([player.panel, player.sent()]).toEqual(['Dialog', []]);
  const question = 'The house closes for 1 minute while we build, but work inside goes on. Start now?';
  expect([player.texts('TextBox'), player.heard()]).toEqual([
    expect.arrayContaining([question]),
    expect.stringContaining(question),
  ]);
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_BuildingUpLevel']);
  await player.wait(3000);
  // The focus is on the same building in the list of the main screen.
  expect(player.heard()).toMatch(/Going up a level(.|\n)*\nChess Pavilion,under construction,59 seconds left[^\n]*$/);
  // The record keeps the old level until the ribbon is cut.
  expect([player.panel, building(PAVILION)]).toEqual(['MainUI', expect.objectContaining({ level: 2, state: 2 })]);
});

test('an upgrade whose reply was lost with the connection is not offered again', async () => {
  const player = await Player.blind({ ...rich, buildings: { [PAVILION]: 2 } });
  await open(player, PAVILION);
  await player.doubleTap();
  player.servers.game.hold('S2C_BuildingUpLevel');
  await player.doubleTap();
  player.heard();
  player.servers.game.close();
  await player.wait(8000);
  expect([player.panel, building(PAVILION).state]).toEqual(['MainUI', 2]);
  expect(player.heard()).toContain('Connected again. Did your last step work?');
});

test('an upgrade that takes no time leads back to the panel where the player chose it', async () => {
  const player = await Player.sighted(rich);
  // The player has already seen the help of that panel.
  player.servers.game.say('S2C_Role_SetGameIntro', { gameIntro: [7] });
  await player.wait(0);
  await player.openOver('Product', building(NOODLES).id);
  await player.tap('Production.OpenUpgradeBtn');
  expect(player.texts('Upgrade.Content.Values.Box_0')).toEqual(['Taste', '6', 'Score', '20', '3 every 10m']);
  expect(player.texts('Upgrade.Content.Values.Box_1')).toEqual(['Taste', '12', 'Score', '40', '4 every 10m']);
  await confirm(player);
  expect([player.panel, building(NOODLES)]).toEqual(['Product', expect.objectContaining({ level: 2, state: 0 })]);
  expect(player.toasts()).toContain('Going up a level!');
  // The house hops.
  const { scale } = player.node('Production.Image');
  await player.wait(100);
  expect(scale.y).not.toBe(1);
  await player.wait(1000);
  expect(scale.y).toBe(1);
});

test.each([
  ['a condition that is not met', { ...rich, level: 4 }, 'Reach player level 5', 'Reach player level 5 first'],
  ['materials that are missing', { ...rich, items: { 101001: 1 } }, 'Something is missing', 'Missing 1 Timber: '],
])('by ear, the player hears about %s, and nothing is sent', async (_, place, shown, said) => {
  const player = await Player.blind({ ...place, buildings: { [KITCHEN]: 3 } });
  await open(player, KITCHEN);
  expect((player.node('Upgrade.UpgradeBtn') as Button).gray).toBe(true);
  player.heard();
  await player.doubleTap();
  expect([player.heard(), player.toasts().at(-1)]).toEqual([expect.stringContaining(said), shown]);
  // The sound has to load the first time, so it comes late.
  await player.doubleTap();
  expect([player.played(), player.sent()]).toEqual([expect.arrayContaining(['refuse']), []]);
});

test('an upgrade costs more for a building of the second craft', async () => {
  const player = await Player.sighted({ ...rich, coins: 12_000, buildings: { [SUGAR_BENCH]: 2 } });
  const list = () => player.texts('Upgrade.Content.List_1');
  await open(player, SUGAR_BENCH);
  const own = list();
  game.PanelManager.closeAllPanel();
  await player.change(({ role, send }) => {
    const [sugar] = role.careers;
    if (sugar)
      role.careers = [
        { ...sugar, profession: 102 },
        { ...sugar, sort: 2 },
      ];
    send('S2C_PushProfessionInfo', { profession_info: role.careers });
  });
  await open(player, SUGAR_BENCH);
  expect([own, list()].map(([coins]) => coins?.split('/').at(-1))).toEqual(['790', '7.9K']);
});

test('the upgrade of a building without a ranking promises no coins', async () => {
  const player = await Player.sighted(rich);
  await open(player, THEATRE);
  expect(player.texts('Upgrade.Content.Values.Box_1')).toEqual(['Comfort', '12', 'Joy', '16', 'Score', '40']);
});

test('touch exploration finds the upgrade anywhere in the box, and the back button', async () => {
  const player = await Player.blind(rich);
  await open(player, KITCHEN);
  player.heard();
  await player.explore('Upgrade.Content.Values.Box_0');
  expect(player.heard()).toMatch(/\nUpgrade,to level 3,.*$/);
  await player.explore('Upgrade.BackButton');
  expect(player.heard()).toMatch(/\nBack$/);
  await player.doubleTap();
  expect(player.panel).toBe('MainUI');
});

test('a tap on a material in the price shows where to get it', async () => {
  const player = await Player.sighted({ ...rich, buildings: { [KITCHEN]: 5 } });
  await open(player, KITCHEN);
  expect(player.node<List>('Upgrade.Content.List_1').array).toHaveLength(3);
  await player.tap('Upgrade.Content.List_1.1.ItemBtn');
  expect(player.texts('GainBox')).toContain('Bamboo');
  await player.tap('GainBox.CloseGainButton');
  expect([player.panel, player.texts('Upgrade.Title')]).toEqual(['UpgradeBuilding', ['Upgrade']]);
});

test.each([
  ['Product', KITCHEN],
  ['EntertainmentBuilding', PAVILION],
] as const)('by ear, %s says that a building has its highest level, and opens no upgrade', async (panel, kind) => {
  const player = await Player.blind({ buildings: { [kind]: 20 } });
  const gameIntro = game.JsonTool.getExcelData('GameIntro').map(({ tipsGroup }) => tipsGroup);
  player.servers.game.say('S2C_Role_SetGameIntro', { gameIntro });
  await player.wait(10);
  await player.openOver(panel, building(kind).id);
  let heard = '';
  for (let i = 0; i < 9 && !heard.startsWith('Upgrade'); i++) {
    await player.swipe('right');
    heard = player.heard();
  }
  expect(heard).toBe('Upgrade,level 20,This is the highest level');
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual([panel, 'This is the highest level']);
});
