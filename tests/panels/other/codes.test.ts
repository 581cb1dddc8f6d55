import { expect, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { device, stage } from '../../../src/engine/index.ts';
import { S2CMsgDefine } from '../../../src/net/proto.gen.ts';
import { contact } from '../../../src/panels/other/ContactOfficialMethod.ts';
import { GEMS } from '../../../src/rules/things.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';

test('by ear, the player types a gift code, which brings its gift only once', async () => {
  const player = await Player.blind({ gems: 0 });
  await player.openOver('CDKInput');
  expect(player.heard()).toBe('Type your gift code');
  const enter = async (code: string) => {
    await player.doubleTap();
    expect(player.devices.field?.prompt).toBe('Type your gift code');
    player.devices.type(code);
    player.heard();
    await player.doubleTap();
  };
  await enter(' welcome ');
  expect(player.heard()).toContain('The gift is yours!');
  expect([player.panel, game.ItemManager.getCurrencyCount(GEMS)]).toEqual(['RewardDialog', 50]);
  await player.swipe('up');
  expect(player.panel).toBe('CDKInput');
  await enter('WELCOME');
  expect(player.heard()).toBe('You have used this code already.');
});

test('by sight, the page says why a gift code brings nothing', async () => {
  const player = await Player.sighted();
  await player.openOver('CDKInput');
  await player.wait(1000);
  player.played();
  await player.tap('Main.ConfirmBtn');
  expect([player.sent(), player.played()]).toEqual([[], ['refuse']]);
  await player.tap('Main.Input');
  player.devices.type('NOSUCHCODE');
  await player.tap('Main.ConfirmBtn');
  expect(player.asked('C2S_CdkExchange')).toEqual({ cdk_code: 'NOSUCHCODE' });
  expect(player.texts('Main.Label_2')).toEqual(['There is no such code. Please check it.']);
  for (const [result, told] of [
    [3, 'This code has run out.'],
    [9, 'This code has run out.'],
    [4, 'This code is not for you yet.'],
  ] as const) {
    player.servers.game.say('S2C_CdkExchange', { result });
    await player.wait(0);
    expect(player.texts('Main.Label_2')).toEqual([told]);
  }
});

test('a typed code is still there after midnight, and is sent once, however often the player taps', async () => {
  const player = await Player.sighted();
  await toMidnight(player);
  await player.openOver('CDKInput');
  await player.tap('Main.Input');
  player.devices.type('WELCOME');
  await player.wait(10_000);
  const answer = player.servers.game.hold('S2C_CdkExchange');
  player.sent();
  await player.tap('Main.ConfirmBtn');
  await player.tap('Main.ConfirmBtn');
  expect(player.sent()).toEqual(['C2S_CdkExchange']);
  answer();
  await player.wait(0);
  expect(player.texts('Main.Label_2')).toEqual(['The gift is yours!']);
});

test('an invitation link keeps the language, is shown literally, and is forgotten when the panel closes', async () => {
  const player = await Player.sighted();
  const told = vi.fn();
  stage.on(String(S2CMsgDefine.S2C_GetInviteInfo), ({ data }) => told(data));
  game.SenderService.C2S_GetInviteInfo();
  await player.wait(0);
  const url = new RegExp(`^http:.*&vemo_language=en#${game.RoleManager.getRoleId()}$`);
  const invitation = { invite_count: 0, invite_url: expect.stringMatching(url) };
  expect(told).toHaveBeenCalledWith(invitation);
  game.PanelManager.curCtrl?.openOver('ShareCode', { invite_count: 3, invite_url: 'town.example/<b>' });
  await player.wait(0);
  expect(player.texts('Main')).toEqual(
    expect.arrayContaining(['Friends who came: 3', 'Your link: town.example/&lt;b>']),
  );
  await player.tap('Main.ConfirmBtn');
  expect(player.devices.copied).toEqual(['town.example/<b>']);
  await player.tap('Main.CloseButton');
  game.PanelManager.curCtrl?.openOver('ShareCode');
  await player.wait(0);
  expect(player.texts('Main')).toContain('Friends who came: 0');
});

test.each([
  [true, 'Copied', ['Copied']],
  [false, '', []],
])('a double tap copies the contact address, and says so only if that works: %s', async (works, heard, toasts) => {
  const player = await Player.blind();
  await player.openOver('ContactOfficial');
  expect(player.heard()).toBe(`Write to us at ${contact}. Double tap to copy the address`);
  if (!works) device.clipboard.copy = async () => false;
  await player.wait(1000);
  player.played();
  await player.doubleTap();
  expect([player.heard(), player.toasts(), player.played().includes('refuse')]).toEqual([heard, toasts, !works]);
  expect(player.devices.copied).toEqual(works ? [contact] : []);
});
