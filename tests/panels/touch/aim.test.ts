// By sight, a tap counts only on a panel that the player could aim at.
import { expect, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import { type Node, stage } from '../../../src/engine/index.ts';
import { FriendInfoMethod } from '../../../src/panels/common/FriendInfoMethod.ts';
import { Player } from '../../harness/player.ts';
import { visit } from '../../harness/visit.ts';

const centre = (node: Node) => node.toStage(node.width / 2, node.height / 2);

/** Lets time pass until a panel is in front, and for a moment more. */
async function after(player: Player, panel: PanelKey, moment: number): Promise<void> {
  for (let i = 0; player.panel !== panel; i++) {
    if (i > 1000) throw new Error(`${panel} doesn't come`);
    await player.time.advance(10);
  }
  await player.time.advance(moment);
}

test.each([
  ['is ignored if a slow reply has just opened the card', 300, 150, false],
  ['counts once the player can have seen the card', 300, 210, true],
  ['counts if it was planned along with the one that opened the card', 80, 100, true],
])('a tap on "Add friend" %s', async (_, delay, moment, counts) => {
  const player = await Player.sighted({ level: 12 });
  await visit(player, 'Rank', [102, 103]);
  await player.wait(1000);
  player.servers.line.delay = delay;
  await player.fingers.tap(player.node('Rank.First.DetailBtn_1'), 0);
  await after(player, 'FriendInfo', moment);
  player.sent();
  player.played();
  await player.fingers.tap(player.node('FriendInfo.ConfirmBtn'));
  // An ignored tap is silent, too.
  expect([player.sent(), player.played().length]).toEqual(counts ? [['C2S_Friend_Apply'], 1] : [[], 0]);
});

test('a tap is ignored on a panel that a slow phone has only just drawn', async () => {
  const player = await Player.sighted({ level: 12 });
  await visit(player, 'Rank', [102, 103]);
  await player.wait(1000);
  player.servers.line.delay = 300;
  const draw = vi.spyOn(FriendInfoMethod, 'initUI').mockImplementationOnce(() => player.time.stall(500));
  await player.fingers.tap(player.node('Rank.First.DetailBtn_1'), 0);
  await after(player, 'FriendInfo', 100);
  expect(draw).toHaveBeenCalled();
  player.sent();
  await player.fingers.tap(player.node('FriendInfo.ConfirmBtn'));
  expect(player.sent()).toEqual([]);
});

test('a tap is ignored if a slow phone reports it late, and was still drawing the panel', async () => {
  const player = await Player.sighted({ level: 12 });
  await visit(player, 'Rank', [102, 103]);
  await player.wait(1000);
  player.servers.line.delay = 300;
  const drawing = () => player.time.stall(800);
  vi.spyOn(FriendInfoMethod, 'initUI').mockImplementationOnce(() => stage.once('draw', drawing));
  await player.fingers.tap(player.node('Rank.First.DetailBtn_1'), 0);
  await after(player, 'FriendInfo', 20);
  player.sent();
  const { x, y } = centre(player.node('FriendInfo.ConfirmBtn'));
  stage.touch('down', 1, x, y, player.time.now() - 500);
  stage.touch('up', 1, x, y, player.time.now() - 450);
  expect(player.sent()).toEqual([]);
});

test('a tap is ignored if the box for which it was meant has just closed by itself', async () => {
  const player = await Player.sighted({ level: 12 });
  await player.openOver('SpeedUp', 3000, game.ServerTimeManager.serverTime, 0, () => {});
  await after(player, 'MainUI', 100);
  const staff = 'BottomUI.Bg.List_1.0.Button_List_1';
  await player.fingers.tap(player.node(staff));
  expect(player.panel).toBe('MainUI');
  await player.fingers.tap(player.node(staff));
  expect(player.panel).toBe('CardList');
});
