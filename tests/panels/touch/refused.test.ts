// What a step has done is told only once the server agrees.
import { expect, test, vi } from 'vitest';
import { refuse } from '../../../server/turn/refusal.ts';
import { rows } from '../../../server/turn/tables.ts';
import { game } from '../../../src/core/game.ts';
import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { change } from '../../harness/rows.ts';
import { MAPLE } from '../../harness/things.ts';
import { enrich, visits } from '../../looks/visits.ts';

const NOT_NOW = 'This is not possible right now.';

/** A player with much of everything, on this panel. The server refuses the last of these steps. */
async function tryInVain(player: Player, panel: PanelKey, steps: string[], take: (step: string) => Promise<void>) {
  for (const { id } of rows('SubAttributeSchoolCfg')) change('SubAttributeSchoolCfg', id, { learnTime: 60 });
  await enrich(player);
  await player.change(({ role }) => void role.friends.blocked.push(MAPLE));
  game.SenderService.C2S_Friend_GetBlackList();
  await player.wait(100);
  await visits[panel](player);
  await player.wait(1000);
  for (const step of steps.slice(0, -1)) await take(step);
  await player.learnPrice();
  await player.wait(3000);
  expectConsole('error_code');
  vi.spyOn(player.servers.game.world, 'play').mockImplementation(() => refuse('not now'));
  player.heard();
  player.sent();
  // Words that come too soon are read or heard before the refusal.
  player.servers.line.delay = 1500;
  await take(steps.at(-1) ?? '');
  expect(player.sent()).not.toEqual([]);
}

test.each<[PanelKey, string[]]>([
  ['Blacklist', ['Blacklist.List_1.0.Button_List_1']],
  ['VisitTask', ['Dialog.GiveUpBtn', 'TextBox.Confirm']],
  ['School', ['Main.Function.StudyBtn', 'Study.Bg.List_4.0.Bottom.Button_List_4']],
])('by sight, a refused step shows only the refusal: %s', async (panel, steps) => {
  const player = await Player.sighted({ level: 30 });
  await tryInVain(player, panel, steps, (step) => player.tap(step));
  await player.time.advance(500);
  expect(player.toasts()).toEqual([]);
  await player.time.advance(2700);
  expect(player.toasts().at(-1)).toBe(NOT_NOW);
});

test.each<[PanelKey, string[]]>([
  ['Blacklist', ['Button_List_1']],
  ['VisitTask', ['GiveUpBtn', 'ConfirmButton']],
  ['School', ['CareerList_Button', 'StudyBtn', 'Button_List_4']],
  [
    'Stall',
    ['OpenCommonButton', 'Button_List_1', 'AllBtn', 'Button_List_4', 'AddBtn', 'NumberSelect', 'ConfirmButton'],
  ],
  ['MainUI', ['BuildingListBtn', 'TerrainUnlockButton', 'ConfirmButton']],
])('by ear, a refused step says only the refusal: %s', async (panel, steps) => {
  const player = await Player.blind({ level: 30 });
  await tryInVain(player, panel, steps, async (step) => {
    const front = game.PanelManager.curCtrl;
    const place = front?.curButtonList.findIndex(({ gameObj }) => gameObj.name === step) ?? -1;
    if (place < 0) throw new Error(`${step}: ${front?.curButtonList.map(({ gameObj }) => gameObj.name)}`);
    front?.selectButton(place);
    await player.doubleTap();
  });
  await player.wait(4000);
  expect((await player.heardOut()).slice(0, 2)).toEqual(['One moment', NOT_NOW]);
});
