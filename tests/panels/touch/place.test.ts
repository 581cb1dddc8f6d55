// By ear, the focus stays on the entry that was heard, whatever the clock and the connection do.
import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import { expectConsole } from '../../harness/console.ts';
import { toMidnight } from '../../harness/midnight.ts';
import { Player } from '../../harness/player.ts';
import { enrich, visits } from '../../looks/visits.ts';

/** The way to an entry: `<` and `>` are swipes, `!` is a double tap. */
const entries: readonly (readonly [panel: PanelKey, way: string, words: RegExp])[] = [
  ['FriendInfo', '>>', /^Buildings: /],
  ['VisitTask', '>', /^Say no/],
  ['TaskList', '>', /^The Letter by the Well,/],
  ['Stall', '<<!>', /^Spot 2,/],
  ['Stall', '<<!!>', /^Sugar Pictures/],
  ['ServerVip', '!>>', /^Step 3,/],
  ['SelectGame', '!>', /^Skilled,/],
  ['CycleTask', '<<<', /^Go to the weekly tasks/],
  ['MainUI', '>', /^Staff/],
];

test.each(entries)('%s: neither midnight nor a lost connection moves the focus', async (panel, way, words) => {
  const player = await Player.blind({ level: 30 });
  await enrich(player);
  await toMidnight(player);
  await visits[panel](player);
  await player.wait(0);
  for (const step of way) await (step === '!' ? player.doubleTap() : player.swipe(step === '<' ? 'left' : 'right'));
  const heard = player.heard().split('\n').at(-1);
  expect([player.panel, heard]).toEqual([panel, expect.stringMatching(words)]);
  await player.wait(10_000);
  expect(player.heard()).toBe('');

  expectConsole('心跳超时，强制重连');
  player.servers.game.cut();
  game.SenderService.C2S_Friend_List();
  await player.wait(15_000);
  expect(player.heard()).toBe(`Connected again.\n${heard}`);
});
