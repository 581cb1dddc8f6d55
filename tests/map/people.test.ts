import { expect, test } from 'vitest';
import { GlobalConfig } from '../../src/core/GlobalConfig.ts';
import { game } from '../../src/core/game.ts';
import { stage, useRandom } from '../../src/engine/index.ts';
import type { Character } from '../../src/map/Character.ts';
import type { CardInfoMessage } from '../../src/net/proto.gen.ts';
import type { Player } from '../harness/player.ts';
import { arrive, town } from './living.ts';
import '../harness/exact.ts';

const minute = 60_000;

/** Makes chance the same in every run. */
function chance(): void {
  let seed = 11;
  useRandom(() => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed / 2_147_483_647;
  });
}

const me = () => game.CharacterManager.getCharacter('Player_Main') as Character;
const cell = () => {
  const { x, y } = me().cellOn(town());
  return [x, y];
};

/** Puts the player on a cell, and moves the map there. */
function stand(x: number, y: number): void {
  me().moveTo(town().gridToScreen(x, y), true);
  const { x: left, y: top } = me().sprite;
  town()
    .getDragHandler()
    .setScale(0.591, { x: 0.591 * (left - 4740), y: 0.591 * (top - 160) });
}

async function tapCell(player: Player, x: number, y: number): Promise<void> {
  const point = town().getWorldPositionByGrid(x, y);
  stage.touch('down', 1, point.x, point.y);
  await player.wait(50);
  stage.touch('up', 1, point.x, point.y);
  await player.wait(0);
}

test('the player walks to a tapped place up to twenty steps away, and jumps to one that is further', async () => {
  const player = await arrive();
  stand(5, 33);
  await tapCell(player, 15, 33);
  await player.wait(1000);
  expect([me().currentState, me().sprite.zOrder]).toEqual(['Run', 7 + 33]);
  // Ten steps of 67 units each, at 150 units a second.
  await player.wait(3400);
  expect(me().currentState).toBe('Run');
  await player.wait(200);
  expect([me().currentState, ...cell()]).toEqual(['Idle', 15, 33]);

  stand(5, 33);
  me().startAstarMoveByGrid(town(), { x: 5, y: 33 }, { x: 25, y: 33 });
  await player.wait(100);
  expect(me().currentState).toBe('Run');
  stand(5, 33);
  me().startAstarMoveByGrid(town(), { x: 5, y: 33 }, { x: 26, y: 33 });
  expect([me().currentState, me().sprite.zOrder, ...cell()]).toEqual(['Idle', 58, 26, 33]);
});

test('a player who jumps into sight from outside the screen is drawn', async () => {
  const player = await arrive();
  town().getDragHandler().setScale(0.75, { x: 900, y: 700 });
  expect(me().sprite.culled).toBe(true);
  await tapCell(player, 4, 34);
  expect([...cell(), me().sprite.culled]).toEqual([4, 34, false]);
});

/** Those of the staff who are in town. */
const walkers = () => game.CharacterManager.characters.filter(({ sprite }) => sprite.name.startsWith('Home_Card_'));
const names = () => walkers().map(({ sprite }) => Number(sprite.name.slice(10)));

const cards = Array.from({ length: 12 }, (_, i) => ({ card_id: 1001 + i, level: 1 }) as CardInfoMessage);

/** A player with twelve staff, ten of whom walk in town. */
async function crowd(): Promise<Player> {
  chance();
  const player = await arrive();
  player.servers.game.say('S2C_CardList', { card_list: cards });
  await player.wait(0);
  game.CharacterManager.addHomeCard();
  await player.wait(0);
  return player;
}

test('a tap on the ground makes drops fly up, which are removed afterwards', async () => {
  const player = await arrive();
  stand(5, 33);
  const drops = () =>
    town()
      .getClickAnimRoot()
      .nodes.flatMap(({ nodes }) => nodes.map(({ name }) => name));
  await tapCell(player, 8, 33);
  expect(drops().filter((name) => name === 'MapClick_Image2').length).toBeOneOf([5, 6]);
  await player.wait(350);
  expect(town().getClickAnimRoot().nodes).toHaveLength(0);
});

test('a weak machine shows the town without people', async () => {
  GlobalConfig.EnableLowPerformance = true;
  try {
    const player = await arrive();
    player.servers.game.say('S2C_CardList', { card_list: cards });
    await player.wait(1000);
    game.CharacterManager.initHomeCardList();
    expect(game.CharacterManager.characters).toHaveLength(0);
  } finally {
    GlobalConfig.EnableLowPerformance = false;
  }
});

test('ten of the staff walk in town at a time, and one who leaves is replaced by one who waits', async () => {
  const player = await crowd();
  expect(names()).toHaveLength(10);
  const seen = new Set(names());
  const first = new Set(names());
  await player.wait(39_900);
  expect(new Set(names())).toEqual(first);
  for (let time = 0; time < 60 * minute; time += 5000) {
    await player.wait(5000);
    // The server sends all cards again, as after a lost connection.
    if (time % (7 * minute) === 0) player.servers.game.say('S2C_CardList', { card_list: cards });
    const now = names();
    expect([now.length, new Set(now).size]).toEqual([10, 10]);
    for (const card of now) seen.add(card);
  }
  expect(seen.size).toBe(12);
});

test('staff whom new buildings cut off from every road disappear after a while, and others come', async () => {
  const player = await crowd();
  const first = new Set(names());
  const { grid } = town().getAStar();
  const isOpen = grid.map((column) => column.map(({ walkable }) => walkable));
  // The roads end at the edges of the town and in the middle.
  const ends = [
    [4, 51],
    [3, 34],
    [20, 67],
    [68, 18],
    [52, 52],
    [0, 32],
    [31, 12],
    [33, 9],
  ];
  const open = (open: boolean) => {
    for (const [x = 0, y = 0] of ends) Object.assign(grid[x]?.[y] ?? {}, { walkable: open && isOpen[x]?.[y] });
  };
  open(false);
  await player.wait(minute);
  open(true);
  await player.wait(2 * minute);
  expect(names().some((name) => !first.has(name))).toBe(true);
});

test('at a celebration all staff cheer for four seconds, and then walk on', async () => {
  const player = await crowd();
  await player.wait(5000);
  game.CharacterManager.cardCelebration();
  const doing = () => new Set(walkers().map(({ currentState }) => currentState));
  expect(doing()).toEqual(new Set(['Cheer']));
  const where = () => walkers().map(({ sprite }) => Math.round(sprite.x));
  const before = where();
  await player.wait(3900);
  expect([doing(), where()]).toEqual([new Set(['Cheer']), before]);
  await player.wait(1200);
  expect(doing().has('Cheer')).toBe(false);
  expect(where()).not.toEqual(before);
});

test('no staff appear in a town that the player has left', async () => {
  const player = await crowd();
  await player.wait(41_000);
  game.CharacterManager.cardCelebration();
  game.CharacterManager.clearAll();
  await player.wait(10 * minute);
  expect(game.CharacterManager.characters).toHaveLength(0);
});
