// A new player by ear does exactly what was heard last, and nothing else.
import { afterEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { useRandom } from '../../src/engine/index.ts';
import { Player } from '../harness/player.ts';
import { byEar, openTo, playerAt } from '../start/phone.ts';
import { chinese, english } from './advice.ts';
import { Newcomer } from './Newcomer.ts';

/** The start-up string of the app that speaks Chinese. */
const atHome = 'sdkId=5&ai=pannock&channel=vemochina&vemo_language=zh&ticket=pat&istouch=1';

afterEach(() => useRandom());

test.each([
  ['English', english, byEar, 'Perfect!', /^1 Festival Mask,/],
  ['Chinese', chinese, atHome, '火候正好！', /^1个庙会面具,/],
] as const)('in %s spoken instructions lead through the first hour', async (_, advice, app, perfect, mask) => {
  useRandom(() => 0);
  const player = await openTo(playerAt(), app);
  const her = new Newcomer(player, advice);
  const task = () => (game.RoleManager.getMainTaskInfo()?.currTaskId ?? 0) - 1_000_000;
  await player.doubleTap();

  const start = await her.until(() => player.panel === 'SelectCareer');
  expect(game.LoginManager.getCreateRoleInfo().name).toBe('Tommy');
  // Nine pancakes, each when the bell rang.
  expect(start.split('\n').filter((words) => words === perfect)).toHaveLength(9);

  await her.until(() => task() === 3);
  // No lesson more than was asked for.
  const role = player.servers.game.world.role('pat', 1);
  expect(role?.careers[0]?.sub_attributes[0]?.sub_attribute_value).toBe(12);

  // Recipes, houses, dishes, orders, a game of skill, and staff.
  await her.until(() => task() === 21);
  // Double taps lead nowhere here: the prizes of the raffle are only announced.
  expect(her.strays).toEqual([expect.stringMatching(mask)]);
});

test.each([
  ['C2S_Friend_Apply', ['Friends']],
  ['C2S_MailReceiveReward', ['More', 'Mail']],
  ['C2S_Chat', ['Chat']],
  ['C2S_MapEvent_Finish', ['Activities', 'On the road']],
  ['C2S_BountyTaskStart', ['Activities', 'Bounties']],
  ['C2S_ReceiveCycleTaskReward', ['Specials', 'Daily']],
] as const)('spoken instructions lead as far as %s', async (request, way) => {
  useRandom(() => 0);
  const player = await Player.blind({ level: 6, coins: 2000 });
  const her = new Newcomer(player);
  for (const name of way) {
    await her.go(name);
    await player.wait(3000);
  }
  await her.until(() => !!player.asked(request), 40);
  expect(her.strays).toEqual([]);
});
