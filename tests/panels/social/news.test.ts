import { beforeEach, describe, expect, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { type Label, type Node, stage } from '../../../src/engine/index.ts';
import { Player } from '../../harness/player.ts';
import { hush, piece, say } from './talk.ts';
import '../../harness/exact.ts';

beforeEach(hush);

describe('news', () => {
  const banner = () => stage.find('root.Scene2D.Other')?.child('Notice');

  test('is read for all seven kinds, and left out for an unknown one', async () => {
    const player = await Player.blind();
    const heard: string[] = [];
    const hear = async (say: Promise<void>) => {
      await say;
      await player.wait(5000);
      heard.push(player.heard());
      game.ChatManager.closeSystemNotice();
    };
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(1, { breakthrough_level: 3 }) }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(2, { card_id: 1001, card_level: 10 }) }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(3, { card_id: 1001, card_star_level: 10 }) }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(4, { building_id: 1008, building_level: 10 }) }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(5, { recipe_cfg_id: 110002 }) }));
    const ofTown = { role_name: 'Bo', city_level: 4, city_param_id: 202, city_param_level: 5, send_time: 50 };
    for (const system_message_cfg_id of [6, 7])
      await hear(say(player, 'S2C_BroadcastCityMessage', { city_param_info: { system_message_cfg_id, ...ofTown } }));
    await hear(say(player, 'S2C_SystemChat', { messageInfo: piece(99) }));
    expect(heard).toEqual([
      'Bo has reached stage 3.',
      'Bo works with Auntie Plum, now level 10.',
      'Bo pinned a star on Auntie Plum: 10 stars.',
      'Bo has raised the Snack Kitchen to level 10.',
      'Sugar Rabbit, new from Bo.',
      "Bo brought the town's Comfort to level 5.",
      'Thanks to Bo, the town is now level 4.',
      '',
    ]);
    expect(game.ChatManager.worldChatList).toHaveLength(7);
    expect(game.ChatManager.worldChatList[0]).toEqual({
      type: 102,
      content: heard[0],
      sendTime: 50_000,
      chatType: 102,
    });
  });

  test('waits until the entry in focus has been read, and is left out if a story begins meanwhile', async () => {
    const player = await Player.blind();
    const tell = () => say(player, 'S2C_SystemChat', { messageInfo: piece(1, { breakthrough_level: 3 }) });
    await player.swipe('right');
    await tell();
    expect(player.heard()).not.toContain('Bo');
    await player.wait(5000);
    expect(player.heard()).toBe('Bo has reached stage 3.');
    game.ChatManager.closeSystemNotice();
    await player.swipe('right');
    await tell();
    game.PanelManager.curCtrl?.openOver('PlotDialog', { dialogId: 1100010 });
    await player.wait(60_000);
    expect(player.heard()).not.toContain('Bo');
  });

  test('runs above the help, without covering its closing button', async () => {
    const player = await Player.sighted();
    await player.openOver('GamePlay', 2026);
    await say(player, 'S2C_SystemChat', { messageInfo: piece(1, { breakthrough_level: 3 }) });
    await player.wait(500);
    const box = banner() as Node;
    expect(box.toStage(0, box.height).y).toBeLessThan(player.node('GamePlay.BackButton').toStage(0, 0).y);
  });

  test('runs across the screen once; news that arrives meanwhile only shows in the chat', async () => {
    const player = await Player.sighted();
    const tell = (level: number) =>
      say(player, 'S2C_SystemChat', { messageInfo: piece(1, { breakthrough_level: level }) });
    await tell(1);
    const box = banner() as Node;
    const [strip, label] = [box.find('Tips') as Node, box.find('Tips.Label') as Label];
    game.ChatManager.closeSystemNotice();
    // With these widths, it is known how long the text takes.
    strip.width = 500;
    Object.defineProperty(label, 'width', { get: () => 300, configurable: true });
    await player.wait(200);
    player.played();
    await tell(2);
    expect([box.visible, box.y, label.x, player.played()]).toEqual([true, 320, 500, []]);
    await player.wait(299);
    expect(label.x).toBe(500);
    await tell(3);
    expect(player.texts('TopUI.Chat.List_Chat').join()).toContain('stage 3');
    expect([label.text, player.played()]).toEqual(['Bo has reached stage 2.', ['news']]);
    await player.wait(3900);
    expect([label.x > -300, box.scale.x]).toEqual([true, 1]);
    await player.wait(400);
    expect([label.x, box.visible]).toEqual([-300, true]);
    await player.wait(100);
    expect([box.visible, game.ChatManager.isSystemNotice]).toEqual([false, false]);
  });

  test('does not run over stories and the guide', async () => {
    const player = await Player.blind();
    const tell = () => say(player, 'S2C_SystemChat', { messageInfo: piece(1) });
    await tell();
    player.heard();
    game.PanelManager.curCtrl?.openOver('PlotDialog', { dialogId: 1100010 });
    expect(banner()?.visible).toBe(false);
    await tell();
    expect(banner()?.visible).toBe(false);
    game.PanelManager.closeAllPanel();
    const guide = vi.spyOn(game.RookieManager, 'isRookie').mockReturnValue(true);
    await tell();
    expect(banner()?.visible).toBe(false);
    guide.mockRestore();
    await tell();
    expect(banner()?.visible).toBe(true);
    expect(game.ChatManager.worldChatList).toHaveLength(4);
  });
});
