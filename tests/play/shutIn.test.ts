// New players on slow connections, and on ones that have died unnoticed: the guide always leaves a way out.
import { expect, test } from 'vitest';
import { place } from '../../server/host/place.ts';
import { game } from '../../src/core/game.ts';
import { stage } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { Player } from '../harness/player.ts';
import { home } from '../panels/main/town.ts';
import { openTo, phone, playerAt } from '../start/phone.ts';

/** Enters the town for the first time. */
async function arrive(mode: 0 | 1): Promise<Player> {
  const player = playerAt({ avatar: 102, name: 'Pat', tutorial: 4, career: 101, guide: 0 });
  await openTo(player, `${phone}&istouch=${mode}`);
  if (mode) for (let i = 0; i < 2; i++) await player.doubleTap();
  else {
    await player.tap('Agreement.Bottom.ConfirmButton');
    await player.wait(800);
    await player.tap('Main.StartBtn');
  }
  await player.wait(9000);
  return player;
}

/** A finger, by sight. */
async function press(player: Player, x: number, y: number, ms = 60): Promise<void> {
  stage.touch('down', 1, x, y);
  await player.wait(ms);
  stage.touch('up', 1, x, y);
  await player.wait(700);
}

async function follow(player: Player): Promise<void> {
  const hand = game.RookieManager.cursorList.at(-1);
  const { x, y } = hand?.toStage(hand.width / 2, hand.height / 2) ?? { x: 360, y: 600 };
  await press(player, x, y);
}

const isArranging = () => home().getGridRoot().visible;

test.each([
  [1000005, -6],
  [1000006, -4],
  [1000018, -7],
])(
  'a player who moves buildings while task %i is handed in over a slow connection finds a way back',
  async (task, guide) => {
    const player = await Player.sighted({ level: 4, task, guide, buildings: {}, cards: { 1001: 1 } });
    player.servers.game.act('pat', ({ did }) => {
      for (let i = 0; i < 5; i++) did('study', 3);
      did('deliver', 10001);
    });
    if (task === 1000018) player.servers.game.act('pat', place({ buildings: { 1001: 1 } }));
    await player.wait(3000);
    expect(game.TaskManager.isMainTaskFinish()).toBe(true);
    const release = player.servers.game.hold('S2C_FinishMainTask');
    await player.tap('BottomUI.TaskBox.TaskBtn');
    await player.tap('RightUI.List_5.0.Button_List_5');
    await player.wait(500);
    release();
    await player.wait(2000);
    expect(game.RookieManager.isRookie()).toBe(true);
    if (isArranging()) await player.tap('BackMainBtn');
    expect(isArranging()).toBe(false);
  },
);

test('a player who holds the school in the first steps of the guide, on a slow connection, finds a way back', async () => {
  const player = await arrive(0);
  const release = player.servers.game.hold('S2C_Role_SetGuide');
  await follow(player);
  await press(player, 360, 600);
  const { x, y } = game.BuildingManager.getBuildingDataById(1031)?.sprite.toStage(0, -80) ?? { x: 0, y: 0 };
  stage.touch('down', 1, x, y);
  await player.wait(400);
  release();
  await player.wait(1500);
  stage.touch('up', 1, x, y);
  await player.wait(1000);
  if (isArranging()) await player.tap('BackMainBtn');
  expect(isArranging()).toBe(false);
});

test('by sight the player finds a way back if the connection has died unnoticed before the first task', async () => {
  const player = await arrive(0);
  expectConsole('心跳超时');
  player.servers.game.cut();
  await follow(player);
  await press(player, 360, 600);
  await follow(player);
  expect(player.panel).toBe('School');
  await player.wait(20_000);
  if (player.panel === 'School') await player.tap('BackButton');
  expect(player.panel).toBe('MainUI');
});

test('by ear the player finds a way back if the connection has died unnoticed before the first task', async () => {
  const player = await arrive(1);
  const find = async (entry: RegExp) => {
    for (let i = 0; i < 20; i++) {
      const { curButtonList = [], curIndex = 0 } = game.PanelManager.curCtrl ?? {};
      if (entry.test(curButtonList[curIndex]?.TTS ?? '')) return player.doubleTap();
      await player.swipe('right');
    }
  };
  await player.swipe('right');
  await player.swipe('right');
  expectConsole('心跳超时');
  player.servers.game.cut();
  await player.doubleTap();
  await player.doubleTap();
  for (const entry of [/^Buildings/, /^All buildings/, /^School/]) await find(entry);
  expect(player.panel).toBe('School');
  await player.wait(20_000);
  player.heard();
  for (const way of ['up', 'up', 'down'] as const) await player.swipe(way);
  expect([player.panel, player.heard()]).toEqual(['MainUI', expect.anything()]);
});
