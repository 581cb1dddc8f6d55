import type { ByEar } from './byEar.ts';
import { startOf, thingsIn } from './words.ts';

// The player's leisure by ear: she collects presents, and goes among people.

type Errand = (town: ByEar) => Promise<void>;

const waiting = /(double tap to|can be|reward to) collect|double tap to eat|open what is ready/;

/** Collects what waits in a list. */
async function collectAll({ ear, tell }: ByEar): Promise<void> {
  let last: string | undefined;
  for (let gift = await ear.find(waiting); gift && gift !== last; gift = await ear.find(waiting)) {
    tell(`collected: ${gift} => ${await ear.press()}`);
    last = gift;
  }
}

/** Collects what waits at a place. */
const collect =
  (...way: RegExp[]): Errand =>
  async (town) => {
    if (await town.ear.go(...way)) await collectAll(town);
  };

export const meal = collect(/^Activities/);
export const ordersOfTheDay: Errand = async (town) => {
  await town.enter(/^Order Board/, /^Orders of the day.*reward to collect/);
};

export const album: Errand = async ({ ear }) => {
  if (!(await ear.go(/^More.*new/, /^Album.*new/, /reward to collect/))) return;
  while (await ear.open(/a reward waits/, /^The reward, double tap to collect/))
    await ear.backTo(/double tap to look$/);
};

/** The tasks of today and this week, and their chests. */
export const chores: Errand = async (town) => {
  const { ear } = town;
  if (!(await ear.go(/^Specials.*new/, /^Daily and weekly.*new/))) return;
  await collectAll(town);
  await ear.open(/^Daily chests.*ready/);
  if (!(await ear.open(/^Go to the weekly/))) return;
  await collectAll(town);
  await ear.open(/^Weekly chests.*ready/);
};

export const present: Errand = async (town) => {
  for (const part of [/Daily presents,can be collected/, /Extra presents,can be collected/])
    if (await town.ear.go(/^Specials/, /^Seven/, part)) await collectAll(town);
};

/** There is a pack for everybody each day. */
export const gifts: Errand = async ({ ear, tell }) => {
  if (await ear.go(/^Specials/, /^Gems and packs/, /^Packs/, /,free,bought today 0/)) tell(`free pack: ${ear.here}`);
};

export const mail: Errand = async ({ ear }) => {
  if (await ear.go(/^More.*new/, /^Mail.*new/)) await ear.open(/^Collect all/);
};

/** Goes where a story leads: a chat, or something to hand over. */
export const stories: Errand = async ({ ear, has, tell }) => {
  const isReady = (entry: string) =>
    /Double tap to go there/.test(entry) &&
    thingsIn(/Please bring (.+?),/.exec(entry)?.[1]).every(([name, count]) => has(name) >= count);
  if (!(await ear.go(/^Stories/))) return;
  const all = (await ear.all()).filter(isReady);
  for (const story of all) if (await ear.go(/^Stories/, new RegExp(`^${startOf(story)}`))) tell(`story: ${story}`);
};

/** The player's own presents, and the next stage. */
export const profile: Errand = async ({ ear, tell }) => {
  if (!(await ear.go(/^Your Profile.*new/, /^Player/))) return;
  if (await ear.open(/^Level gifts.*new/, /double tap to collect/)) await ear.backTo(/^Level gifts/);
  if (await ear.open(/^Breakthrough.*ready for the next stage/, /^Breakthrough$/)) tell(`stage: ${ear.here}`);
};

export const friends: Errand = async ({ ear, tell }) => {
  if (!(await ear.go(/^Friends/))) return;
  if (await ear.open(/^My friends/, /^Gifts/)) {
    for (const gift of await ear.all())
      if (await ear.open(new RegExp(`^${gift.slice(0, 12)}`))) tell(`gifts: ${gift} ${ear.here}`);
  }
  if (!(await ear.go(/^Friends/, /^Add/, /^Recomm/))) return;
  if (await ear.open(/^./, /^Add friend/)) tell(`friend: ${ear.here}`);
};

export const praise: Errand = async ({ ear, tell }) => {
  if (!(await ear.go(/^More/, /^Honours/))) return;
  if (await ear.open(/^First/, /^Praise/)) tell(`praise: ${ear.here}`);
};

/** Says something to the town. */
export const chat: Errand = async ({ ear, player, tell }) => {
  if (!(await ear.go(/^Chat(?!.*opens)/, /^Town/, /^Write a line/))) return;
  player.devices.type('Good day to everybody');
  await player.wait(100);
  if (await ear.open(/^Send/)) tell(`chat: ${ear.here}`);
};

/** Hears who leads the ranks. */
export const ranks: Errand = async ({ ear, tell }) => {
  if (await ear.go(/^More/, /^Ranks/, /^Player/)) tell(`first is ${ear.here}`);
};

/** Draws with a token at each raffle, if there are any. */
export const draw: Errand = async ({ ear, player, tell }) => {
  for (const [draw, ...ways] of [
    [/Draw .*you have [1-9]/, /^Lucky baskets/, /^Festival/, /^Draw with/],
    [/,Draw once,[^,]*: [1-9]/, /^Festival draw/, /^Festival/],
  ] as const) {
    if (!(await ear.go(/^Specials/, ...ways)) || !(await ear.find(draw))) continue;
    await player.learnPrice();
    await ear.press();
    await player.wait(13_000);
    tell(`draws: ${await ear.press()}`);
  }
};
