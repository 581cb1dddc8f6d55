import { parse } from 'node:path';
import { expect, test, vi } from 'vitest';
import { complete, place } from '../../../server/host/place.ts';
import { game } from '../../../src/core/game.ts';
import { type Image, useRandom } from '../../../src/engine/index.ts';
import { Player } from '../../harness/player.ts';
import { openTo, phone, playerAt } from '../../start/phone.ts';

/** Brings a new player to the choice of a craft. The others are in the game already, with these crafts. */
async function toChoice(mode: 0 | 1, others: readonly number[] = []): Promise<Player> {
  const player = playerAt({ avatar: 102, name: 'Pat', tutorial: 4 });
  for (const [i, career] of others.entries())
    player.servers.game.act(`other${i}`, place({ ...complete, name: `Other${i}`, career }));
  await openTo(player, `${phone}&istouch=${mode}`);
  if (mode) {
    await player.doubleTap();
    await player.doubleTap();
  } else {
    await player.tap('Agreement.Bottom.ConfirmButton');
    await player.wait(300);
    await player.tap('Main.StartBtn');
  }
  await player.wait(100);
  expect(player.panel).toBe('SelectCareer');
  player.sent();
  return player;
}

test('by ear, a new player hears each craft, and enters the game with the chosen one', async () => {
  useRandom(() => 0);
  const player = await toChoice(1, [101, 101, 102]);
  expect(player.heard()).toMatch(
    /Choose your craft,Swipe right or left to hear each one,double tap to choose it,Now: Sugar Painter,Pours pictures/,
  );
  // The first sound is still loading.
  for (const way of ['up', 'down', 'up'] as const) await player.swipe(way);
  expect([player.panel, player.played().slice(-2)]).toEqual(['SelectCareer', ['refuse', 'refuse']]);
  player.heard();
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Dough Sculptor,Players: 28, the fewest so far,Shapes coloured dough/);
  expect(player.texts()).toContain('Players: 28, the fewest so far');
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Sugar Painter,Players: 30,Pours/);
  await player.explore('SelecCareer.Bg_4.TextPanel');
  expect(player.heard()).toMatch(/\nSugar Painter,Players: 30,Pours[^\n]*$/);
  await player.swipe('left');
  player.heard();

  await player.doubleTap();
  expect(player.heard()).toMatch(/^Chosen,Dough Sculptor/);
  expect(player.asked('C2S_InitRoleProfession')).toEqual({ platform_id: 'pat', server_id: 1, profession: 102 });
  await player.wait(500);
  expect([player.panel, player.sent(), player.heard()]).toEqual(['SelectCareer', ['C2S_InitRoleProfession'], '']);
  await player.wait(1000);
  expect(player.sent()[0]).toBe('C2S_EnterGameRequest');
  expect([player.panel, game.CareerManager.getCareerList().map(({ id }) => id)]).toEqual(['MainUI', [102]]);
});

test('by sight, the pictures of the crafts slide one at a time, and start over after the last', async () => {
  useRandom(() => 0.9);
  // Both crafts have as many players now.
  const player = await toChoice(0, [102]);
  const name = () => player.texts('SelecCareer.Name')[0];
  const middle = () => parse(player.node<Image>('SelecCareer.CoverBox.Panel.HBox.Box_2.Icon').skin).name;
  expect([name(), middle()]).toEqual(['Dough Sculptor', 'dough_sculptor_card']);
  expect(player.texts()).toContain('Players: 28');
  player.played();
  await player.tap('SelecCareer.Button_1');
  expect([name(), player.played()]).toEqual(['Sugar Painter', ['page_next']]);
  expect(player.texts()).toContain('Players: 28, the fewest so far');
  await player.tap('SelecCareer.Button_1');
  expect(name()).toBe('Sugar Painter');
  await player.wait(500);
  expect(middle()).toBe('sugar_painter_card');

  const cover = player.node('SelecCareer.CoverBox');
  const [from, to] = [cover.toStage(60, 200), cover.toStage(400, 200)];
  await player.fingers.drag(from, to);
  expect(name()).toBe('Dough Sculptor');
  await player.wait(500);
  expect(middle()).toBe('dough_sculptor_card');
});

test('a player who has reached the stage for a second craft is offered only the other one', async () => {
  const player = await Player.blind();
  player.servers.game.act('pat', ({ role, send }) => {
    role.info.breakthrough_level = 4;
    send('S2C_RoleBreakthroughLevel', { breakthrough_level: 4 });
  });
  await player.wait(10);
  // An impatient player asks twice.
  game.SenderService.C2S_GetProfessionStats();
  game.SenderService.C2S_GetProfessionStats();
  await player.wait(10);
  expect([player.panel, player.toasts()]).toEqual(['SelectCareer', []]);
  expect(player.heard()).toMatch(/Now: Dough Sculptor,/);
  await player.swipe('right');
  expect(player.heard()).toMatch(/^Dough Sculptor,/);
  await player.doubleTap();
  expect(player.asked('C2S_UnlockProfession')).toEqual({ profession_id: 102 });
  expect(player.toasts()).toContain('A new craft is in your hands');
  expect(await player.heardOut()).toContain('A new craft is in your hands');
  expect([player.panel, game.CareerManager.getSecondCareer()?.id]).toEqual(['MainUI', 102]);
  // There is no craft left to choose, so the panel closes at once.
  game.PanelManager.openPanel('SelectCareer', {}, game.PanelManager.curCtrl, []);
  await player.wait(10);
  expect(player.panel).toBe('MainUI');
});

test('choosing the second craft works even if the server sends the numbers of players before the craft', async () => {
  const player = await Player.blind();
  const { game: server } = player.servers;
  server.act('pat', ({ role, send }) => {
    role.info.breakthrough_level = 4;
    send('S2C_RoleBreakthroughLevel', { breakthrough_level: 4 });
  });
  await player.wait(10);
  game.SenderService.C2S_GetProfessionStats();
  await player.wait(10);
  await player.swipe('right');
  vi.spyOn(game.SenderService, 'C2S_UnlockProfession').mockReturnValue();
  await player.doubleTap();
  expect(player.panel).toBe('SelectCareer');
  server.act('pat', ({ role, send }) => {
    send('S2C_GetProfessionStats');
    const both = role.careers.flatMap((one) => [one, { ...one, profession: 102, sort: 2 }]);
    send('S2C_PushProfessionInfo', { profession_info: both });
  });
  await player.wait(10);
  expect(player.toasts()).toContain('A new craft is in your hands');
  await player.wait(5000);
  expect([player.panel, game.CareerManager.getSecondCareer()?.id]).toEqual(['MainUI', 102]);
});
