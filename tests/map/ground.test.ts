import { expect, onTestFinished, test } from 'vitest';
import { complete } from '../../server/host/place.ts';
import { game } from '../../src/core/game.ts';
import { Image, loader, type Node, stage } from '../../src/engine/index.ts';
import { useFiles } from '../harness/files.ts';
import { Player } from '../harness/player.ts';
import { visits } from '../looks/visits.ts';
import { openTo, phone, playerAt } from '../start/phone.ts';

test('pieces of the ground are loaded where the map is visible, and released far away from there', async () => {
  const player = await Player.sighted();
  const ground = game.BuildingManager.initHomeSenceView().find('BgRoot.Bg');
  const pieces = () =>
    (ground?.nodes ?? []).filter((node): node is Image => node instanceof Image && /_\d/.test(node.skin));
  const drag = game.BuildingManager.getUtil('Home')?.getDragHandler();
  drag?.setScale(1, { x: 400, y: 800 });
  await player.wait(5000);
  const left = pieces().map(({ skin }) => skin);
  expect(left).toContain('resources/image/map/town_1_1.png');
  expect(left.length).toBeLessThan(40);
  // Those around the screen are ready, but the graphics card has no room for them.
  const drawn = pieces().flatMap(({ skin, culled }) => (culled ? [] : skin.replace(/.*town_|.png/g, '')));
  expect(drawn).toEqual(['1_1', '1_2', '2_1', '2_2', '3_1', '3_2', '4_1', '4_2']);
  drag?.setScale(1, { x: 5700, y: 800 });
  await player.wait(0);
  // The pieces in sight are there at once.
  expect(pieces().some(({ skin }) => skin.endsWith('town_1_12.png'))).toBe(true);
  await player.wait(5000);
  expect(pieces().filter(({ skin }) => left.includes(skin))).toEqual([]);
  expect(left.filter((skin) => loader.get(skin))).toEqual([]);
});

test('the ground that the town shows first comes before the server page, so that nobody waits for it', async () => {
  const came: string[] = [];
  useFiles((read) => (url) => {
    if (url.includes('/map/town_')) came.push(url);
    return read(url);
  });
  const player = await openTo(playerAt(complete), `${phone}&istouch=0`);
  expect(came).toHaveLength(18);
  await player.tap('Agreement.Bottom.ConfirmButton');
  await player.wait(300);
  expect(game.BuildingManager.getUtil('Home')).toBeDefined();
  expect(came).toHaveLength(18);
});

test('what a panel hides is not drawn: neither the town nor the shade below its page', async () => {
  const player = await Player.sighted();
  const town = game.Main.canvas.find('HomeViewRoot') as Node;
  const drawn: string[] = [];
  for (const key of ['MainUI', 'Dialog', 'GameArrow', 'BigEvent', 'Mail'] as const) {
    await visits[key](player);
    await player.wait(600);
    if (!town.culled) drawn.push(key);
    if (key !== 'Mail') game.PanelManager.closeAllPanel();
  }
  expect([drawn, player.node('Bg').culled]).toEqual([['MainUI', 'Dialog'], true]);
  await player.tap('MailMain.MailList.List_1.0.Button_List_1');
  expect(player.node('Bg').culled).toBe(false);
});

test.each([
  ['Mail', 720, 'hides'],
  ['Mail', 900, 'leaves room for'],
  ['Dialog', 900, 'lies over the town, which hides'],
  ['GameArrow', 900, 'hides'],
] as const)('%s on a screen %i wide %s the street behind everything', async (key, width, effect) => {
  onTestFinished(() => void stage.fit(720, 1560));
  const player = await Player.sighted();
  stage.fit(width, 1560);
  await visits[key](player);
  await player.wait(600);
  expect(stage.find('root.Scene2D.Bg')?.culled).toBe(effect !== 'leaves room for');
});
