// A new player by ear does what was heard last, to the word, and nothing else.
import { afterEach, expect, test } from 'vitest';
import type { Place } from '../../server/place.ts';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { useRandom } from '../../src/engine/index.ts';
import type { Player } from '../harness/player.ts';
import { openTo, playerAt } from '../start/phone.ts';

afterEach(() => useRandom());

/** Where a sentence leads, as in "Swipe right until you hear confirm" and "Swipe to the school and double tap. Now: …". */
const way =
  /(?:swipe(?: right)? (?:until you hear|to)|next, double tap) (?:your |the )?([\w ]+?)(?:,? (?:then|and) double tap)?(?:\. Now: .*|\.)?$/i;

async function follow(player: Player, words: string): Promise<void> {
  const [, goal] = way.exec(words) ?? [];
  if (goal) {
    const passed: string[] = [];
    while (!passed.at(-1)?.toLowerCase().includes(goal.toLowerCase())) {
      if (passed.length > 20) throw new Error(`"${words}", but there is only\n${passed.join('\n')}`);
      await player.swipe('right');
      passed.push(player.heard());
    }
    if (!/double tap/i.test(words)) return player.doubleTap();
  }
  if (!goal && /swipe left or right to \w+$/i.test(words)) return player.swipe('right');
  if (!goal && /swipe down/i.test(words)) return player.swipe('down');
  await player.doubleTap();
  // Whoever can type does.
  if (player.devices.field) player.devices.type('Tommy');
}

/** Goes on until a panel is there, or something has come about. Answers all that was heard. */
async function obey(player: Player, isThere: () => boolean): Promise<string> {
  const heard: string[] = [];
  for (let steps = 0; !isThere(); steps++) {
    await player.wait(9000);
    heard.push(...player.heard().split('\n').filter(Boolean));
    if (steps > 40) throw new Error(`Stuck in ${player.panel}:\n${heard.slice(-20).join('\n')}`);
    await follow(player, heard.at(-1) ?? '');
  }
  return heard.join('\n');
}

async function begin(role?: Place): Promise<Player> {
  useRandom(() => 0);
  const player = await openTo(playerAt(role));
  await player.doubleTap();
  return player;
}

test('from the first page to the pan, with the name that was typed', async () => {
  const player = await begin();
  const isAt = (panel: PanelKey) => () => player.panel === panel;
  await obey(player, isAt('Input'));
  // The field is the first that is heard.
  await player.wait(3000);
  expect(player.heard()).toMatch(/^Your name,Double tap to type it/m);
  await follow(player, 'Double tap to type it');
  await obey(player, isAt('PlotDialog'));
  expect(game.LoginManager.getCreateRoleInfo().name).toBe('Tommy');
  await obey(player, isAt('Pannock'));
});

test('from the choice of a craft through the first lessons to the next main task', async () => {
  const player = await begin({ avatar: 102, name: 'Pat', tutorial: 4, guide: 0 });
  const task = () => game.RoleManager.getMainTaskInfo()?.currTaskId ?? 0;
  const heard = await obey(player, () => task() === 1000002 && game.TaskManager.isMainTaskFinish());
  expect(heard).toContain('Study three times');
  // No lesson more than was asked for.
  await obey(player, () => player.panel === 'MainUI');
  expect(player.servers.game.world.role('pat', 1)?.careers[0]?.sub_attributes[0]?.sub_attribute_value).toBe(12);
});
