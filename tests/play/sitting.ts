import type { ByEar } from './byEar.ts';
import * as go from './errands.ts';

/** What brings a main task nearer to its goal, beside running the houses and handing over orders. */
const ways: readonly (readonly [task: RegExp, errand: go.Errand])[] = [
  [/^Study at the school/, go.studyForTask],
  [/^Learn recipes/, go.studyForTask],
  [/^Learn recipes/, go.research],
  [/^Have a look at/, go.look],
  [/^Build/, go.build],
  [/^Make works/, go.build],
  [/^Make works/, go.occupy(/^(Sugar|Figure) Bench/, 1)],
  [/^Repair/, go.repair],
  [/^(Play skill games|Reach player level)/, go.play],
  [/^Bring/, go.exchange],
  [/^(Bring|Win|Chestnut)/, go.staff],
  [/^Reach level \d+ in your craft/, go.studyForTask],
  [/^Finish bounties/, go.bounties],
  [/^Open plots/, go.land],
  [/^Help on the road/, go.road],
  [/^Send your ship/, go.ships],
  [/^Sell at/, go.sell],
  [/^Kitchen Garden, places at work/, go.occupy(/^Kitchen Garden/, 2)],
  [/: level \d/, go.upgrade],
];

/** What one sees to in turn, as far as the time goes: first what is over soon, last what can wait. */
const rounds: readonly (readonly go.Errand[])[] = [
  [go.meal, go.present, go.mail, go.bounties],
  [go.build, go.shop, go.ordersOfTheDay],
  [go.staff, go.visitors, go.sell],
  [go.road, go.bounties, go.chores],
  [go.research, go.study, go.upgrade, go.land],
  [go.ships, go.profile],
  [go.friends, go.praise, go.stories, go.album, go.exchange],
  [go.play, go.play, go.bounties, go.chores],
];

/** Plays for so many minutes. In the evening the player goes on with what was left over in the morning. */
export async function sit(town: ByEar, minutes: number, isEvening: boolean): Promise<void> {
  let round = isEvening ? rounds.length / 2 : 0;
  town.end = town.player.time.now() + minutes * 60_000;
  await town.takeStock();
  while (town.left > 0) {
    for (let last = ''; ; ) {
      const task = (await town.collectTask()).replace(/^Main task,|\d+ of.*/g, '');
      if (task === last) break;
      for (const [kind, errand] of ways) if (kind.test(task)) await errand(town);
      last = task;
    }
    await town.runHouses();
    await town.deliver();
    if (town.isFull) await go.makeRoom(town);
    for (const errand of rounds[round % rounds.length] ?? []) if (town.left > 0) await errand(town);
    round++;
  }
}
