import type { ByEar } from './byEar.ts';
import { coinsIn, costOf, missingIn, startOf, thingsIn } from './words.ts';

export * from './leisureByEar.ts';

// The player's errands beside running the houses, each now and then.

type Errand = (town: ByEar) => Promise<void>;

/** Builds what can be paid. */
export const build: Errand = async (town) => {
  const { ear, player, task, tell } = town;
  for (const kind of [/^Food/, /^Leisure/]) {
    if (!(await ear.go(/^Buildings/, /^Build something/, kind))) continue;
    for await (const house of ear.list()) {
      if (/locked/.test(house)) continue;
      const info = await ear.press();
      if (!/double tap to build/.test(info)) continue;
      if (/builders are at work/.test(await ear.press())) {
        tell(`builds ${startOf(house)}`);
        await player.wait(8000);
        break;
      }
      tell(`can't build ${startOf(house)}: ${ear.here}`);
      if (task.includes(`Build: ${startOf(house)}`)) town.saving = costOf(info);
      for (const name of missingIn(ear.here)) town.missing.add(name);
      await ear.back();
    }
  }
};

/** The main task asks the player to look at a house. */
export const look: Errand = async ({ ear }) => {
  await ear.go(/^Buildings/, /^Build something/, /^Leisure/);
  await ear.all();
};

export const repair: Errand = async (town) => {
  await town.enter(/^Town Theatre/, /Double tap to repair it/);
};

/** Sees to it that somebody works at a certain place. */
const occupy =
  (house: RegExp, place: 1 | 2): Errand =>
  async (town) => {
    const { ear } = town;
    await town.enter(house, new RegExp(`^Line ${place},costs`));
    if (!(await town.enter(house, new RegExp(`^Line ${place},staff,nobody`)))) return;
    if (!(await ear.find(/free, double tap to assign/))) await ear.open(/double tap to hire/);
    await ear.open(/free, double tap to assign/);
  };

export const makeWorks = occupy(/^(Sugar|Figure) Bench/, 1);
export const secondPlace = occupy(/^Kitchen Garden/, 2);

/** Sends the builders wherever they can make a house better, or only where the main task wants it. */
const improve =
  (isForTask: boolean): Errand =>
  async (town) => {
    const { ear, favourite, player, tell } = town;
    await ear.go(/^Buildings/, /^All buildings/);
    for await (const house of ear.list()) {
      const name = startOf(house);
      const isThere = isForTask ? !/under construction/.test(house) : /idle|at work|ready|upgraded/.test(house);
      if (!isThere || (isForTask && name !== favourite) || !town.canUpgrade(name)) continue;
      await ear.press();
      if (await ear.open(/^Upgrade/)) {
        const step = ear.here;
        // What there is of a price is said only when it is too little, and a condition only while it isn't met.
        town.coins = coinsIn(step) ?? Math.max(town.coins, costOf(step));
        if (/^Upgrade,to level(?!.* first,)/.test(step) && town.canUpgrade(name, costOf(step))) {
          await ear.press();
          tell(`${name}: ${step} => ${ear.here}`);
          const missing = missingIn(ear.here);
          if (!missing.length) town.coins -= costOf(step);
          for (const name of missing) town.missing.add(name);
          await player.wait(3000);
        }
      }
      await ear.backTo('MainUI');
    }
  };

export const upgrade = improve(false);
export const upgradeForTask = improve(true);

/** Rubs the sugar until the picture is made. */
async function rub({ ear, player }: ByEar): Promise<void> {
  await player.wait(2500);
  for (let i = 0; i < 34; i++) await player.swipe(i % 2 ? 'left' : 'right');
  await player.wait(2000);
  await ear.press();
}

export const research: Errand = async (town) => {
  const { ear, player, tell } = town;
  for (let tries = 0; tries < 4; tries++) {
    if (!(await town.enter(/^School/, /^School of/))) return;
    const need = await ear.find(/^To research it/);
    const recipe = await ear.find(/^Research/);
    if (!recipe || !need || /not yet reached/.test(need) || !/you have (\d{2,}|[6-9]) Energy/.test(recipe)) return;
    await player.doubleTap();
    await rub(town);
    tell(`${startOf(recipe)}: ${ear.here}`);
  }
};

/** A lesson that still brings something. */
const lesson = /double tap to study/;

/** Takes lessons, as long as a purse holds this many times their price. */
const lessons =
  (reserve: number): Errand =>
  async (town) => {
    const { ear, player, tell } = town;
    if (!(await town.enter(/^School/, /^School of/))) return;
    const next = await ear.find(/^Level up/);
    if (next && !/missing/.test(next) && (await ear.open(/^Level up/, /^Level up now/))) {
      await player.wait(3000);
      tell(`school: ${ear.here}`);
      await town.enter(/^School/, /^School of/);
    }
    await ear.open(/^Lessons/);
    town.coins = coinsIn((await ear.find(/^Coins:/)) ?? '') ?? town.coins;
    for (let times = 0; times < 8; times++) {
      await ear.open(/double tap to collect the points/);
      const next = await ear.find(lesson);
      if (!next || town.coins < reserve * costOf(next)) return;
      town.coins -= costOf(next);
      await ear.press();
    }
    await ear.open(/double tap to collect the points/);
  };

export const study = lessons(4);
export const studyForTask = lessons(1);

/** Plays the skill game in which a needle has to be stopped at a chime. */
export const play: Errand = async (town) => {
  const { ear, player, tell } = town;
  if (!(await town.enter(/^School/, /^School of/, /^Skill games/, /^Arrow/))) return;
  const levels = (await ear.all()).filter((level) => /costs.*Energy.*double tap to choose/.test(level));
  if (!(await ear.open(new RegExp(`^${startOf(levels.at(-1) ?? '-')}`)))) return;
  await ear.press();
  player.played();
  let result = '';
  // News of a higher level may come over the game.
  for (let i = 0; !ear.isAt('SelectGame'); i++) {
    if (i > 3000) throw new Error(`No way on from ${player.panel}: ${ear.here}`);
    const start = player.time.now();
    await player.wait(50);
    if (player.played().includes('now')) {
      // A player needs a moment to answer a chime. In a busy town some of that time has passed already.
      await player.time.advance(Math.max(0, 250 - (player.time.now() - start)));
      await player.fingers.longPress(50);
    }
    const heard = player.heard();
    if (/double tap to go on/i.test(heard)) result = startOf(heard.trim().split('\n').at(-1) ?? '');
    if (result || ear.isAt('FunctionOpen')) await player.doubleTap();
  }
  tell(`game: ${result}`);
  await player.wait(1000);
};

/** Improves the staff, and invites others. */
export const staff: Errand = async ({ ear, task, tell }) => {
  // The card that the main task asks for gets everything.
  const favourite = /^Main task,(?:Win )?([^,:]+?)(?: for your team|: level|: \d+ star)/.exec(task)?.[1];
  if (!(await ear.go(/^Staff.*new/, /^Staff by score/))) return;
  for await (const card of ear.list()) {
    if (!/，new/.test(card)) continue;
    const name = startOf(card);
    await ear.press();
    if (await ear.open(/^Stories.*reward/, /double tap to collect/)) await ear.backTo(/^Stories/);
    await ear.open(/^About/);
    if (!/,level \d/.test(card) && (await ear.open(/^Invite/))) tell(`invited ${name}: ${ear.here}`);
    const isNext = !favourite || favourite === name;
    if (isNext && (await ear.open(/^Next star/))) {
      if (/Double tap for the star/.test(ear.here)) tell(`${name}: ${await ear.press()}`);
      await ear.backTo(/^Next star/);
    }
    if (isNext && (await ear.open(/^Practice/)))
      for (let i = 0; i < 3 && /Give/.test(ear.here); i++) tell(`${name}: ${await ear.press()}`);
    await ear.backTo('CardList');
  }
};

export const land: Errand = async ({ ear, tell }) => {
  await ear.go(/^Buildings/);
  while (await ear.open(/^Open new land.*can be opened/)) tell(`land: ${ear.here}`);
};

export const ships: Errand = async (town) => {
  const { ear, tell } = town;
  await town.enter(/^Dock/);
  if (!ear.isAt('ShipOrder')) return;
  town.forget('dock');
  for await (const ship of ear.list()) {
    if (/ready|back home|collect/.test(ship)) tell(`ship: ${ship} => ${await ear.press()}`);
    if (!/waiting for cargo/.test(ear.here)) continue;
    await ear.press();
    for await (const load of ear.list()) {
      const [goods] = thingsIn(/^Box \d,(.+?),not packed/.exec(load)?.[1]);
      if (goods) town.want('dock', ...goods);
    }
    // After a load is packed, the game leads to the next one.
    while (!/on its way/.test(ear.here) && (await ear.find(/Box \d.*,you have it all/))) {
      const load = ear.here;
      await ear.press();
      tell(`${load} => ${await ear.press()}`);
    }
    if (/^Box|Packed/.test(ear.here)) await ear.back();
  }
};

export const bounties: Errand = async ({ ear, player, calls, task, tell }) => {
  await ear.go(/^Activities/, /^Bounties/);
  for (let i = 0; ear.isAt('BountyOrder') && i < 8; i++) {
    // The list begins at a crew that is back.
    if (/back home/.test(ear.here)) {
      await ear.press();
      if (await ear.open(/double tap to collect/)) tell('bounty done');
      continue;
    }
    const tasks = await ear.all();
    if (tasks.some((entry) => /^Trips left: 0 of/.test(entry))) return;
    const payable = tasks.find((entry) => {
      const [, cost, have] = /takes (\d+) [^,]+,you have (\d+),.*not started/.exec(entry) ?? [];
      return Number(have) >= Number(cost);
    });
    if (!payable || !(await ear.open(new RegExp(payable.slice(0, 25)), /^Crew/))) return;
    // Those who are free come first.
    if (!/,free\b/.test(ear.here)) {
      // Only for the main task may a kitchen stand idle.
      if (!/bounties/.test(task)) return;
      for (const one of await ear.all()) if (/at work\b/.test(one)) calls.add(startOf(one));
      return;
    }
    await ear.press();
    await ear.open(/^Done choosing/, /^Set off/);
    tell(`sets off: ${payable} => ${ear.here}`);
    calls.clear();
    await player.wait(1000);
    await ear.back();
  }
};

/** Spends energy where somebody needs strength, as long as there is any, and else takes the way that everybody can take. */
export const road: Errand = async ({ ear, player, tell }) => {
  if (!(await ear.go(/^Activities/, /^On the road/))) return;
  for await (const event of ear.list()) {
    if (!/double tap to (look|hear)/.test(event)) continue;
    await ear.press();
    for (const way of [/Needs \d+ Energy/, /^(?!Double tap)(?!.*(Needs|what you can do))/]) {
      const choice = await ear.find(way);
      if (!choice) continue;
      const end = await ear.press();
      tell(`${event}: ${choice} => ${end}`);
      if (/enough/.test(end)) continue;
      await player.wait(3000);
      break;
    }
    for (let i = 0; i < 3 && !/^On the road/.test(ear.here); i++) await ear.back();
  }
};

/** Collects the takings of the stall, and sells what there is plenty of. */
export const sell: Errand = async (town) => {
  const { ear, tell } = town;
  await town.enter(/^Stall/);
  if (await ear.open(/^Collect the takings/)) tell(`takings: ${ear.here}`);
  if (!(await ear.open(/^Market stall/))) return;
  while (await ear.open(/^Spot \d,empty/, /^All goods/)) {
    for await (const goods of ear.list())
      if (Number(/,you have (\d+)/.exec(goods)?.[1]) > (town.isFull ? 5 : 12)) {
        await ear.open(/^./, /^Put on sale/);
        tell(`sells ${goods}: ${ear.here}`);
        break;
      }
    if (!/on sale here/.test(ear.here)) return;
    await ear.backTo(/^Spot \d,/);
  }
};

/** The warehouse grows by bricks, and empties at the stall. */
export const makeRoom: Errand = async (town) => {
  if (await town.ear.go(/^More/, /^Warehouse/, /^Capacity/)) town.tell(`warehouse: ${await town.ear.press()}`);
  await sell(town);
  town.isFull = false;
};

/** Goes to one of the shops, if they are open. */
async function enterShop({ ear }: ByEar, name: RegExp): Promise<boolean> {
  await ear.go(/^More/, /^Shop/);
  if (!ear.isAt('Shop')) return false;
  await ear.backTo(/^Pedlar/);
  return ear.open(name);
}

/** The coins that a player keeps. With more she also buys medals for the staff, and some packs of each thing. */
const SAVINGS = 40_000;
const PACKS = 5;

/** Buys building materials that were missing, and medals for the staff. */
export const shop: Errand = async (town) => {
  const { ear, tell, missing } = town;
  if (town.coins > SAVINGS) missing.add('Training Medals');
  if (!missing.size || !(await enterShop(town, /^Builder's Yard/))) return;
  for await (const goods of ear.list()) {
    const name = /^\d+ ([^,]+)/.exec(goods)?.[1] ?? '';
    town.coins = coinsIn(goods) ?? town.coins;
    if (!missing.has(name) || !town.canSpend(costOf(goods))) continue;
    for (let i = 0; i < PACKS && (!i || town.coins > SAVINGS); i++) {
      await ear.press();
      tell(`buys ${goods} => ${await ear.press()}`);
      if (!/^\d/.test(ear.here)) await ear.back();
      town.coins = coinsIn(ear.here) ?? 0;
    }
    missing.delete(name);
  }
};

/** Takes to the exchange what was earned outside the town: people are worth most. */
export const exchange: Errand = async (town) => {
  const { ear, tell } = town;
  for (const goods of [/ Invitation,/, / Star Pin,/, / Training Medal,/])
    for (let i = 0; i < 3; i++) {
      if (!(await enterShop(town, /^Exchange/)) || !(await ear.find(goods))) return;
      const [, cost = 0, have = 0] = /for (\d+) Bounty Stars,you have (\d+)/.exec(ear.here) ?? [];
      if (Number(have) < Number(cost) || !Number(cost)) return;
      const offer = ear.here;
      await ear.press();
      if (!/^Buy it/.test(ear.here)) break;
      tell(`exchange: ${offer} => ${await ear.press()}`);
    }
};

/** Helps the visitors in town. */
export const visitors: Errand = async (town) => {
  const { ear, tell } = town;
  if (!(await ear.go(/^Visitors/))) return;
  town.forget('visitors');
  for await (const person of ear.list()) {
    if (!ear.isAt('VisitTaskList')) return;
    await ear.press();
    if (!ear.isAt('VisitTask')) {
      tell(`visitor ${startOf(person)}: ${ear.here}`);
      continue;
    }
    const wish = (await ear.find(/Their thanks/)) ?? '';
    for (const [name, count] of thingsIn(/bring (.+?),/.exec(wish)?.[1])) town.want('visitors', name, count);
    if (!/Not enough/.test(wish)) tell(`visitor ${startOf(person)}: ${wish} => ${await ear.press()}`);
    if (!ear.isAt('VisitTaskList')) await ear.back();
  }
};
