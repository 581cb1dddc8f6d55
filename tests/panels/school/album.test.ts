import { afterEach, expect, test } from 'vitest';
import { rows } from '../../../server/turn/tables.ts';
import { game } from '../../../src/core/game.ts';
import { type Image, type List, stage } from '../../../src/engine/index.ts';
import { Player } from '../../harness/player.ts';
import { CARP, RABBIT } from '../../harness/things.ts';

const BUTTERFLY = 110004;
const PAINTING = 120001;

const undo: (() => void)[] = [];
afterEach(() => {
  for (const back of undo.splice(0)) back();
});

/** The album has only this many works of the first craft. */
function shorten(count: number): void {
  const works = game.JsonTool.getExcelData('RecipeCfg').filter(({ professionId }) => professionId === 101);
  for (const work of works.slice(count)) {
    undo.push(() => Object.assign(work, { illustratedType: 1 }));
    Object.assign(work, { illustratedType: 0 });
  }
}

/** Opens the album of somebody who knows these recipes. The rewards of the first ones are taken. */
async function open(player: Player, recipes: readonly number[], taken = 0): Promise<void> {
  await player.change(({ role, now }) => {
    for (const [i, recipe_id] of recipes.entries())
      role.recipes.push({ recipe_id, receive_reward: i < taken, time: now, unlock_recipe_count: 1 });
  });
  await player.openOver('Album');
  await player.wait(1000);
}

const lines = (player: Player) => player.heard().split('\n');

test('known works come first, in rows of three, with an empty row at the end', async () => {
  const player = await Player.sighted();
  shorten(7);
  await open(player, [CARP]);
  expect(player.texts('Title')).toEqual(['Album: first craft']);
  const shelves = player.node<List>('Album.List_2');
  const works = shelves.array.map((_, i) =>
    player.node<List>(`Album.List_2.${i}.List_3`).array.map(({ data }) => data?.id),
  );
  expect(works).toEqual([
    [CARP, RABBIT, BUTTERFLY],
    [110006, 110007, 110008],
    [110009],
    [undefined, undefined, undefined],
  ]);
  // The neighbour wishes for the first work that is still unknown.
  expect(player.node<Image>('Wish.Image').skin).toMatch(/rabbit/);
  await player.tap('Album.List_2.0.List_3.1.Button_List_3');
  expect([player.toasts(), player.node('Show').visible]).toEqual([['Research this recipe first'], false]);
});

test('a work can be tapped as soon as it has scrolled into view', async () => {
  const player = await Player.sighted();
  await open(player, [CARP]);
  player.node<List>('Album.List_2').scrollTo(5);
  await player.tap('Album.List_2.6.List_3.1.Button_List_3');
  expect(player.toasts()).toEqual(['Research this recipe first']);
});

test('by sight, the player looks at a work and collects its reward, with the request for its kind', async () => {
  const player = await Player.sighted();
  await open(player, [RABBIT, PAINTING], 1);
  await player.tap('Album.List_2.0.List_3.0.Button_List_3');
  expect(player.texts('Show').join()).toMatch(
    /^Sugar Rabbit.*Everybody bites.*First made on 5 March 2026.*Tap anywhere/,
  );
  await player.tap('Show.CloseBox');
  expect(player.node('Show').visible).toBe(false);
  await player.tap('Album.List_2.0.List_3.1.Button_List_3');
  expect([player.node('Show.CloseBox').visible, player.node('Show.Box.RewardBtn').visible]).toEqual([false, true]);
  player.sent();
  await player.tap('Show.Box.RewardBtn');
  expect(player.sent()).toEqual(['C2S_Research_PaintingReward']);
  expect(player.toasts().join()).toMatch(/Gems/);
  expect([player.node('Show.CloseBox').visible, player.node('Show.Box.RewardBtn').visible]).toEqual([true, false]);
});

test('collecting a reward far down in the album leaves it scrolled there', async () => {
  const player = await Player.sighted();
  await open(
    player,
    rows('RecipeCfg').flatMap(({ id, professionId }) => (professionId === 101 ? id : [])),
  );
  const shelves = player.node<List>('Album.List_2');
  shelves.scrollTo(3);
  const { scrollY } = shelves;
  await player.tap('Album.List_2.4.List_3.0.Button_List_3');
  await player.tap('Show.Box.RewardBtn');
  await player.tap('Show.CloseBox');
  expect([player.sent().at(-1), scrollY > 0, shelves.scrollY]).toEqual(['C2S_ReceiveRecipeReward', true, scrollY]);
});

test('by ear, the album describes each known work, and says where to find out the others', async () => {
  const player = await Player.blind();
  await open(player, [RABBIT, CARP], 1);
  expect(player.heard()).toBe('Sugar，reward to collect');
  await player.doubleTap();
  await player.swipe('right');
  await player.swipe('right');
  expect(lines(player)).toEqual([
    'Sugar Rabbit,double tap to look',
    'Sugar Carp,a reward waits,double tap to look',
    'The others are still to be researched',
  ]);
  await player.doubleTap();
  expect(player.heard()).toBe('Research this recipe first, at the school');
  // A quick finger comes straight from the back button. The work that it touched last counts.
  const work = player.node('Album.List_2.0.List_3.0.Button_List_3').toStage(20, 20);
  stage.touch('down', 1, 5, 1500);
  await player.wait(600);
  for (const { x, y } of [{ x: 60, y: 60 }, work]) stage.touch('move', 1, x, y);
  stage.touch('up', 1, work.x, work.y);
  await player.wait(400);
  expect(lines(player).slice(-2)).toEqual(['Back', 'Sugar Rabbit,double tap to look']);
  await player.doubleTap();
  expect(player.heard()).toBe('Sugar Rabbit,first made on 5 March 2026,Everybody bites off the ears first.');
  expect(player.node('Show').visible).toBe(false);

  await player.swipe('right');
  await player.doubleTap();
  await player.swipe('right');
  expect(lines(player).slice(-2)).toEqual(['Its story, double tap to hear it', 'The reward, double tap to collect']);
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/4 Gems/)]);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Sugar Carp,first made on/);
  await player.heardOut();
  // After a break of the connection nothing is said again.
  player.servers.game.close();
  await player.wait(3000);
  expect(player.heard()).toBe('');
  // The first swipe up only leaves the story of the work.
  await player.swipe('up');
  expect(player.heard()).toBe('Its story, double tap to hear it');
  await player.swipe('up');
  expect(player.heard()).toBe('Sugar Carp,double tap to look');
  await player.swipe('up');
  await player.swipe('up');
  expect(player.panel).toBe('MainUI');
});

test('by ear, an empty album says where to find out recipes', async () => {
  const player = await Player.blind();
  await open(player, []);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('No recipes yet, research them at the school');
});
