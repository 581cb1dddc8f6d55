import { expect, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { type Button, type Image, stage } from '../../../src/engine/index.ts';
import { useTables } from '../../harness/files.ts';
import { Player } from '../../harness/player.ts';

/** The pages about new buildings, and those about the theatre. */
const BUILDING = 2034;
const THEATRE = 1001;

const places = 'Every building here has been waiting for someone like you';

test('by ear, swipes turn the pages, and each page says which gestures it takes', async () => {
  const player = await Player.blind();
  await player.openOver('GamePlay', BUILDING);
  const first = player.heard();
  expect(first).toMatch(
    /^Choose a building,.*work takes,Right for the next page,Double tap to repeat,Swipe up to go back$/,
  );
  await player.doubleTap();
  expect(player.heard()).toBe(first);
  await player.swipe('right');
  expect(player.heard()).toMatch(
    /^Find it a place,.*,Left for the previous page,Right for the next page,Double tap to repeat,Swipe up to go back$/,
  );
  await player.swipe('right');
  expect(player.heard()).toMatch(
    /^Cut the ribbon,.*celebrates,Left for the previous page,Double tap to repeat,Swipe up to go back$/,
  );
  player.played();
  await player.swipe('right');
  expect([player.heard(), player.played()]).toEqual(['', ['focus_right']]);
  expect(player.texts()).toContain('3/3');
  await player.swipe('left');
  expect(player.heard()).toMatch(/^Find it a place,/);
  await player.explore('GamePlay.TextPanel');
  expect(player.heard()).toContain('\nFind it a place,');
  await player.explore(stage.find('root.Scene2D.Other.A11yBox.A11y_MainButton'));
  expect(player.heard()).toMatch(/\nMain screen$/);
  await player.explore('GamePlay.BackButton');
  await player.swipe('left');
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe(first);
  await player.swipe('up');
  expect([player.panel, player.heard().split('\n')[0]]).toEqual(['MainUI', ' ']);
});

test('the first visit to a group of pages is reported to the server, later ones are not', async () => {
  const player = await Player.sighted();
  await player.openOver('GamePlay', BUILDING);
  expect(player.sent()).toEqual(['C2S_Role_SetGameIntro']);
  expect(player.asked('C2S_Role_SetGameIntro')).toEqual({ id: 2034 });
  await player.tap('GamePlay.BackButton');
  await player.openOver('GamePlay', BUILDING);
  expect(player.sent()).toEqual([]);
});

test('the pages open by themselves only once, even if the server has not recorded it yet', async () => {
  const player = await Player.sighted();
  await player.goTo('HonorRank', []);
  expect(player.panel).toBe('GamePlay');
  vi.spyOn(game.RoleManager, 'getGameIntro').mockReturnValue([]);
  await player.tap('GamePlay.BackButton');
  expect(player.panel).toBe('HonorRank');
});

test('by ear, a player who is new to something hears a short introduction before the pages', async () => {
  const player = await Player.blind();
  await player.openOver('GamePlay', THEATRE, true);
  expect(player.heard()).toBe('New here? This is how it works');
  await player.wait(5000);
  expect(player.heard()).toMatch(/^A place for everyone,/);
});

test('by sight, buttons turn the pages, and are grey at the first and the last one', async () => {
  const player = await Player.sighted();
  await player.openOver('GamePlay', BUILDING);
  const gray = () => ['LastBtn', 'NextBtn'].map((name) => player.node<Button>(`GamePlay.${name}`).gray);
  expect([player.texts()[0], gray()]).toEqual([expect.stringContaining(places), [true, false]]);
  await player.tap('GamePlay.NextBtn');
  await player.tap('GamePlay.NextBtn');
  expect(player.played().slice(-2)).toEqual(['page_next', 'page_next']);
  expect([player.texts().includes('3/3'), gray()]).toEqual([true, [false, true]]);
  await player.tap('GamePlay.NextBtn');
  expect(player.texts()).toContain('3/3');
  await player.tap('GamePlay.BackButton');
  await player.openOver('GamePlay', BUILDING);
  expect(player.texts()).toContain('1/3');
});

test('a page without a picture shows that of the page before it, whichever way the player turns', async () => {
  const page = { uiId: 7, tittleId: 10024, textId: 10024, ttsTextId: 10801, isTips: true, tipsGroup: 7 };
  const pictures = [203410, 0, 203430];
  useTables({ GameIntro: pictures.map((picId, i) => ({ ...page, id: 9 - i, order: i, picId })) });
  const player = await Player.sighted();
  await player.openOver('GamePlay', 7);
  const shown: string[] = [];
  for (const button of ['NextBtn', 'NextBtn', 'LastBtn']) {
    await player.tap(`GamePlay.${button}`);
    shown.push(player.node<Image>('GamePlay.Bottom.Image').skin.replace(/.*\//, ''));
  }
  expect(shown).toEqual(['choose.png', 'ribbon.png', 'choose.png']);
});

test('half a minute after the player has left, the panel and its pictures are released silently', async () => {
  const player = await Player.blind();
  const held = () => [
    !!game.PanelManager.getPanelCtrl('GamePlay'),
    !!game.ResourceManager.getRes('resources/image/UI/wanfa/jietu/place.png'),
  ];
  await player.openOver('GamePlay', BUILDING);
  await player.wait(60_000);
  expect(held()).toEqual([true, true]);
  await player.swipe('up');
  player.heard();
  await player.wait(29_900);
  expect([held(), player.heard()]).toEqual([[false, false], expect.not.stringMatching(/^ $/m)]);
  await player.openOver('GamePlay', BUILDING);
  expect([held(), player.heard()]).toEqual([[true, true], expect.stringContaining(places)]);
});
