import { expect, test, vi } from 'vitest';
import { complete } from '../../../server/host/place.ts';
import { DAY } from '../../../server/turn/seconds.ts';
import { game } from '../../../src/core/game.ts';
import { stage, type TextInput, useRandom } from '../../../src/engine/index.ts';
import { InputMethod } from '../../../src/panels/common/InputMethod.ts';
import { longestName } from '../../../src/rules/names.ts';
import { Player } from '../../harness/player.ts';
import { change } from '../../harness/rows.ts';
import { playerAt, toServers } from '../../start/phone.ts';

const RENAME_CARD = 105001;

/** Opens the box for a new name, types one and confirms it. */
async function rename(player: Player, name: string): Promise<void> {
  await player.openOver('Input', 2, ['Your name']);
  await player.tap('SetName.Input');
  player.devices.type(name);
  await player.tap('SetName.ConfirmBtn');
}

test('by ear: a new player can type a name or get a random one, but cannot leave without a valid one', async () => {
  const player = await toServers(playerAt({ avatar: 101 }));
  await player.doubleTap();
  expect(player.panel).toBe('Input');
  expect(player.heard()).toContain('Your name,Double tap to type it,Swipe left or right to choose');
  for (const way of ['up', 'down'] as const) {
    await player.wait(1000);
    player.played();
    await player.swipe(way);
    expect([player.panel, player.played()]).toEqual(['Input', ['refuse']]);
  }

  await player.doubleTap();
  expect(player.devices.field?.prompt).toBe('Type your name');
  // The system's field covers the panel's own, not its title.
  expect(player.devices.field?.place).toBe(player.node<TextInput>('SetName.Input').place);
  player.heard();
  // The player now hears their screen reader, so the game is silent, even after a look at another window.
  for (const event of ['blur', 'focus']) {
    await player.wait(35_000);
    stage.raise(event);
  }
  await player.wait(35_000);
  expect(player.heard()).toBe('');
  player.devices.type('');
  expect(player.heard()).toBe('Your name,Double tap to type it');
  await player.doubleTap();
  player.devices.type('B');
  expect(player.heard()).toBe('B,Double tap to confirm');
  await player.swipe('left');
  expect(player.heard()).toBe('Random name, double tap to get one');
  await player.swipe('right');
  player.sent();
  await player.doubleTap();
  expect([player.heard(), player.sent()]).toEqual([
    'B,Double tap to confirm\nToo short. Please type more.',
    ['C2S_CheckName'],
  ]);
  expect(player.texts('SetName.Label_2')).toEqual(['Too short. Please type more.']);
  // The next text typed replaces it.
  expect(player.node<TextInput>('SetName.Input').isProposed).toBe(true);

  await player.swipe('left');
  await player.doubleTap();
  expect(player.texts('SetName.Label_2')).toEqual([]);
  await player.swipe('left');
  await player.doubleTap();
  player.devices.type('Bo');
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_CheckName', 'C2S_InitRoleName']);
  expect([player.panel, game.LoginManager.getCreateRoleInfo().name]).toEqual(['PlotDialog', 'Bo']);
});

test('by ear: the name typed at login is suggested, and a double tap confirms it', async () => {
  const player = await toServers(playerAt({ avatar: 101 }));
  vi.spyOn(game.LoginManager, 'typedName', 'get').mockReturnValue('Bo');
  await player.doubleTap();
  expect(player.heard()).toMatch(/Your name,Bo,Double tap to confirm,Swipe left or right to choose$/);
  await player.doubleTap();
  expect(player.asked('C2S_InitRoleName')?.role_name).toBe('Bo');
});

test('by ear: after typing, the player hears where they are, even if another panel has opened meanwhile', async () => {
  const player = await Player.blind();
  await player.openOver('Input', 2, ['Your name']);
  await player.doubleTap();
  player.heard();
  player.devices.field?.closed(undefined);
  expect(player.heard()).toBe('Your name');
  await player.doubleTap();
  game.PanelManager.closeAllPanel();
  game.PanelManager.openPanel('ErrorDialog', 0);
  await player.wait(20_000);
  player.heard();
  player.devices.type('Bo');
  expect(player.heard()).toMatch(/^The connection to the town is lost/);
});

test('a random name is two words, and is heard before it is confirmed', async () => {
  const player = await Player.blind();
  await player.openOver('Input', 2, ['Your name']);
  await player.swipe('right');
  player.heard();
  useRandom(() => 0);
  await player.doubleTap();
  useRandom();
  expect(player.heard()).toBe('Crispy Dumpling,Double tap for another name,Swipe right until you hear confirm');
  await player.swipe('left');
  expect(player.heard()).toBe('Your name,Crispy Dumpling');
  await player.swipe('left');
  expect(player.heard()).toBe(
    'Crispy Dumpling,Change your name. It costs 1 Rename Card. Double tap to confirm. Swipe up to go back',
  );
  await player.doubleTap();
  expect([player.heard(), player.panel]).toEqual(['Your name has been changed', 'Input']);
  await player.wait(2000);
  expect([player.panel, game.RoleManager.getName()]).toEqual(['MainUI', 'Crispy Dumpling']);
});

test('a name is not taken if the player has drawn another one before the server replies', async () => {
  const player = await Player.sighted({ items: { [RENAME_CARD]: 1 } });
  await player.openOver('Input', 2, ['Your name']);
  player.servers.line.delay = 900;
  await player.tap('SetName.RandomBtn');
  await player.tap('SetName.ConfirmBtn');
  await player.tap('SetName.RandomBtn');
  await player.wait(4000);
  expect([player.panel, player.sent()]).toEqual(['Input', ['C2S_CheckName']]);
});

test('a new name costs a Rename Card, and cannot be changed for a week', async () => {
  const player = await Player.sighted({ items: { [RENAME_CARD]: 2 } });
  await rename(player, 'Patty');
  expect([player.panel, player.toasts(), player.sent()]).toEqual([
    'MainUI',
    ['You have a new name'],
    ['C2S_CheckName', 'C2S_ChangeName'],
  ]);
  expect(game.ItemManager.getItem(RENAME_CARD)?.count).toBe(1);
  await player.openOver('Input', 2, ['Your name']);
  expect(player.texts('SetName.Label_2')).toEqual(['Days until you can change your name again: 7']);
  await player.tap('SetName.CloseButton');
  await rename(player, 'Patrick');
  expect(player.texts('SetName.Label_2')).toEqual(['Days until you can change your name again: 7']);
  expect(player.sent()).toEqual(['C2S_CheckName']);
});

test.each([
  [1, 1],
  [DAY, 1],
  [DAY + 2, 2],
  [-1, undefined],
])('with %i seconds until the next change of name, the player hears this many days: %s', async (seconds, days) => {
  const player = await Player.blind();
  await player.openOver('Input', 2, ['Your name']);
  await player.swipe('left');
  const end = Math.floor(game.ServerTimeManager.serverTime / 1000) + seconds;
  player.servers.game.say('S2C_RoleExtraInfo', { change_name_time: end });
  await player.wait(0);
  player.heard();
  game.PanelManager.curCtrl?.onClick({ name: 'RandomBtn' });
  game.PanelManager.curCtrl?.onClick({ name: 'ConfirmBtn' });
  await player.wait(0);
  expect(player.heard()).toContain(
    days ? `Days until you can change your name again: ${days}` : 'Your name has been changed',
  );
});

test('a random name is short enough, however long its words are', async () => {
  await Player.sighted();
  for (const { firstName } of game.JsonTool.getExcelData('RandomName'))
    change('TextRdName', firstName, { english: 'Delicious ' });
  const names = Array.from({ length: 40 }, () => InputMethod.getRandomName());
  expect(names.filter((name) => name.length > longestName(false))).toEqual([]);
});

test('without a Rename Card the name stays, and the box says where to get one', async () => {
  const player = await Player.sighted({ items: { ...complete.items, [RENAME_CARD]: 0 } });
  await rename(player, 'Patty');
  expect([player.texts('SetName.Label_2'), player.toasts(), player.sent()]).toEqual([
    ['You need a rename card. The exchange sells them'],
    ['Not enough: Rename Card'],
    ['C2S_CheckName'],
  ]);
});

test('confirming twice before the server replies changes the name only once', async () => {
  const player = await Player.sighted();
  const answer = player.servers.game.hold('S2C_CheckName');
  await rename(player, 'Patty');
  await player.tap('SetName.ConfirmBtn');
  answer();
  await player.wait(0);
  expect(player.sent().filter((name) => name === 'C2S_ChangeName')).toHaveLength(1);
});

test('by ear: whoever confirms again while the name is being changed is not told that it is taken', async () => {
  const player = await Player.blind({ items: { [RENAME_CARD]: 1 } });
  await player.openOver('Input', 2, ['Your name']);
  await player.swipe('right');
  await player.doubleTap();
  for (const _ of [1, 2]) await player.swipe('left');
  await player.learnPrice();
  player.servers.line.delay = 500;
  await player.fingers.doubleTap();
  player.heard();
  await player.time.advance(800);
  await player.fingers.doubleTap();
  await player.wait(5000);
  expect(player.heard()).toMatch(/^One moment\nYour name has been changed\nBuildings,[^\n]*$/);
});

test('if the player corrects the name before the server replies, the corrected one counts', async () => {
  const player = await Player.sighted();
  const first = player.servers.game.hold('S2C_CheckName');
  await rename(player, 'P');
  const second = player.servers.game.hold('S2C_CheckName');
  await player.tap('SetName.Input');
  player.devices.type('Patty');
  await player.tap('SetName.ConfirmBtn');
  first();
  second();
  await player.wait(0);
  expect([player.panel, game.RoleManager.getName()]).toEqual(['MainUI', 'Patty']);
});

test('the closing button goes back first, and then calls the callback for cancelling', async () => {
  const player = await Player.sighted();
  const cancel = vi.fn(() => expect(player.panel).toBe('MainUI'));
  await player.openOver('Input', 2, ['Your name'], undefined, cancel);
  await player.tap('SetName.CloseButton');
  expect(cancel).toHaveBeenCalledOnce();
});
