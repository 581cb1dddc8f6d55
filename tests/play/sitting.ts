import type { Keeper } from './keeper.ts';

/** The player's errands beside running the houses and handing over orders, each now and then. */
export type Errand =
  | 'album'
  | 'bounties'
  | 'build'
  | 'chat'
  | 'chores'
  | 'draw'
  | 'exchange'
  | 'friends'
  | 'gifts'
  | 'land'
  | 'look'
  | 'mail'
  | 'makeRoom'
  | 'makeWorks'
  | 'meal'
  | 'ordersOfTheDay'
  | 'play'
  | 'praise'
  | 'present'
  | 'profile'
  | 'ranks'
  | 'repair'
  | 'research'
  | 'road'
  | 'secondPlace'
  | 'sell'
  | 'ships'
  | 'shop'
  | 'staff'
  | 'stories'
  | 'study'
  | 'studyForTask'
  | 'upgrade'
  | 'upgradeForTask'
  | 'visitors';

/** The steps of each errand, by ear or by sight. */
export type Errands<K extends Keeper> = Readonly<Record<Errand, (town: K) => Promise<void>>>;

/** The errands that bring a main task nearer to its goal, beside running the houses and handing over orders. */
const ways: readonly (readonly [task: RegExp, errand: Errand])[] = [
  [/^Study at the school/, 'studyForTask'],
  [/^Learn recipes/, 'studyForTask'],
  [/^Learn recipes/, 'research'],
  [/^Find/, 'look'],
  [/^Build/, 'build'],
  [/^Make craft pieces/, 'build'],
  [/^Make craft pieces/, 'makeWorks'],
  [/^Repair/, 'repair'],
  [/^(Play skill games|Reach player level)/, 'play'],
  [/^Have staff/, 'exchange'],
  [/^(Have staff|Win|Chestnut)/, 'staff'],
  [/^Reach level \d+ in your craft/, 'studyForTask'],
  [/^Finish bounties/, 'bounties'],
  [/^Open plots/, 'land'],
  [/^Help on the road/, 'road'],
  [/^Send your ship/, 'ships'],
  [/^Sell at/, 'sell'],
  [/^Kitchen Garden, staff at work/, 'secondPlace'],
  [/: level \d/, 'upgradeForTask'],
];

/** The rounds, as far as the time goes: the errands that are over soon first, those that can wait last. */
const rounds: readonly (readonly Errand[])[] = [
  ['meal', 'road', 'present', 'mail', 'gifts', 'draw', 'bounties'],
  ['build', 'shop', 'ordersOfTheDay'],
  ['staff', 'visitors', 'sell'],
  ['bounties', 'chores'],
  ['friends', 'road', 'chores', 'research', 'study', 'land', 'upgrade', 'shop'],
  ['ships', 'profile', 'chat'],
  ['exchange', 'praise', 'ranks', 'stories', 'album'],
  ['play', 'play', 'bounties', 'chores'],
];

/** Plays for this many minutes. In the evening the player goes on with what was left over in the morning. */
export async function sit<K extends Keeper>(
  town: K,
  errands: Errands<K>,
  minutes: number,
  isEvening: boolean,
): Promise<void> {
  let round = isEvening ? rounds.length / 2 : 0;
  town.end = town.player.time.now() + minutes * 60_000;
  await town.takeStock();
  while (town.left > 0) {
    for (let last = ''; ; ) {
      const task = (await town.collectTask()).replace(/^Main task,|\d+( of |\/).*/g, '');
      if (task === last || town.left <= 0) break;
      for (const [kind, errand] of ways) if (kind.test(task)) await errands[errand](town);
      last = task;
    }
    await town.runHouses();
    await town.deliver();
    if (town.isFull) await errands.makeRoom(town);
    for (const errand of rounds[round % rounds.length] ?? []) if (town.left > 0) await errands[errand](town);
    round++;
  }
}
