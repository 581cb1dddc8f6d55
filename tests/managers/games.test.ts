import { beforeEach, expect, test } from 'vitest';
import { game, newGame } from '../../src/core/game.ts';
import { heard } from './heard.ts';
import '../../src/managers/services.ts';

beforeEach(newGame);

const arrow = (subAttType: number, maxId = 0) => ({ subAttType, maxId });
const tellOne = (one: object) =>
  game.MiniGameManager.updateGameInfo(...heard('S2C_SingleMetronomeGameInfo', { singleMetronomeGameInfo: one }));

test('a record of one game replaces the old one, or is appended if there was none', () => {
  tellOne(arrow(3, 301));
  expect(game.MiniGameManager.getMetronomeList()).toMatchObject([arrow(3, 301)]);
  game.MiniGameManager.updateGameInfo(...heard('S2C_MetronomeGameInfo', { MetronomeList: [arrow(3), arrow(8)] }));
  tellOne(arrow(3, 302));
  tellOne(arrow(5, 1));
  expect(game.MiniGameManager.getMetronomeList()).toMatchObject([arrow(3, 302), arrow(8), arrow(5, 1)]);
});

test('there is no saved board unless the server sends one, and a game that does not exist cannot begin', () => {
  const { MiniGameManager } = game;
  MiniGameManager.updateFlopGameInfo(...heard('S2C_FlopGame_Info', { FlopGameList: [{ subAttType: 5, st: -1 }] }));
  expect([MiniGameManager.getGameStr(5), MiniGameManager.getGameStrByLevel(5, 701)]).toEqual([[], null]);
  expect([0, 9].map((type) => MiniGameManager.beginEnable(type, 301))).toEqual([false, false]);
});
