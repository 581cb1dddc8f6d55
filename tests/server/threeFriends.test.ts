import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { complete, place } from '../../server/host/place.ts';
import { service } from '../../src/core/game.ts';
import { oneOf, random, useRandom } from '../../src/engine/random.ts';
import { FriendManager } from '../../src/managers/social/FriendManager.ts';
import type { Heard } from '../../src/net/heard.ts';
import { type Requests, S2CMsgDefine } from '../../src/net/proto.gen.ts';
import { CHANNEL } from '../../src/rules/chat.ts';
import { nextDay } from '../../src/rules/days.ts';
import { GiftState, Reply } from '../../src/rules/friends.ts';
import { DAY } from '../harness/time.ts';
import { type Client, Machine } from './client.ts';

/** `STEPS=5000 npm test -- tests/server/threeFriends.test.ts` runs longer, `SEED=2` takes other steps. */
const { STEPS = 150, SEED = 1 } = process.env;

beforeEach(() => {
  let seed = Number(SEED);
  useRandom(() => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed / 2_147_483_647;
  });
  onTestFinished(() => useRandom());
  service(
    'RedPointManager',
    () => ({ initFriendApplyRedPoint() {}, addRedPointInfo() {}, removeRedPointInfo() {} }) as never,
  );
});

type Step = readonly [name: keyof Requests, record: object];

/** A player with the game open. What their client has received decides which buttons it offers. */
class Page {
  readonly knows = new FriendManager();

  constructor(
    readonly name: string,
    readonly client: Client,
  ) {}

  hear(): void {
    for (const { name, record } of this.client.heard.splice(0))
      this.knows.updateFriendInfo(...([record, S2CMsgDefine[name]] as unknown as Heard));
  }

  get friends(): number[] {
    return this.knows.getFriendList().map(({ roleId }) => roleId);
  }

  /** The requests behind the buttons that show for another player. */
  offers(targetId: number): Step[] {
    const has = (list: readonly { roleId: number }[]) => list.some(({ roleId }) => roleId === targetId);
    const isBlocked = has(this.knows.getBlacklist());
    const steps: Step[] = isBlocked ? [['C2S_Friend_RemoveBlack', { targetId }]] : [];
    if (has(this.knows.getApplyList()))
      for (const agree of [Reply.Yes, Reply.Yes, Reply.No]) steps.push(['C2S_Friend_Agree', { targetId, agree }]);
    if (!this.friends.includes(targetId)) return [...steps, ['C2S_Friend_Apply', { targetId }]];
    steps.push(['C2S_Friend_Delete', { targetId }], ['C2S_Friend_List', {}]);
    const isMine = ({ id }: { id: number }) => id === targetId;
    if (!this.knows.getSendCoinList().some(isMine)) steps.push(['C2S_Friend_SendCoin', { targetId }]);
    if (this.knows.getReciveCoinList().some((gift) => isMine(gift) && gift.state === GiftState.Waiting))
      steps.push(['C2S_Friend_ReciveCoin', { targetId }]);
    const letter = { chat_type: CHANNEL.letters, message: 'Hello', target_role_id: targetId };
    return isBlocked ? steps : [...steps, ['C2S_Friend_AddBlack', { targetId }], ['C2S_Chat', letter]];
  }
}

test('three players befriend, write to, leave and block each other in any order: their lists agree, and no button fails', async () => {
  const machine = new Machine();
  const { world } = machine.servers.game;
  const pages: Page[] = [];
  for (const name of ['ann', 'bob', 'eve']) {
    await machine.login(name);
    machine.servers.game.act(name, place({ ...complete, level: 12, name }));
    pages.push(new Page(name, await machine.enter(name)));
  }
  const done = new Set<string>();
  for (let count = 0; count < Number(STEPS); count++) {
    // Sometimes several act at the same moment, and can't know of each other.
    const steps = pages
      .filter(() => random() < 0.5)
      .map((page) => {
        const other = oneOf(pages.filter((one) => one !== page)) as Page;
        return { page, step: oneOf(page.offers(other.client.id)) as Step };
      });
    await Promise.all(steps.map(({ page, step }) => page.client.ask(...step)));
    const told = `${count}: ${steps.map(({ page, step }) => page.name + JSON.stringify(step))}`;
    if (steps.length === 1) expect(steps[0]?.page.client.refusal, told).toBeUndefined();
    for (const { step } of steps) done.add(step[0]);
    for (const page of pages) page.hear();
    for (const { client, friends } of pages) {
      const role = world.roles.find(({ info }) => info.role_id === client.id);
      expect(new Set(friends), told).toEqual(new Set(role?.friends.list));
      for (const other of pages)
        expect(friends.includes(other.client.id), told).toBe(other.friends.includes(client.id));
    }
    const midnight = nextDay(machine.time.now());
    await machine.time.advance(random() < 0.1 ? DAY : 5000);
    for (const page of machine.time.now() >= midnight ? pages : []) {
      await page.client.ask('C2S_Friend_List');
      page.hear();
    }
  }
  expect(done.size).toBeGreaterThan(7);
});
