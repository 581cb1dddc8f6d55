import type { PanelKey } from '../../src/core/PanelConfig.ts';
import type { Image, List } from '../../src/engine/index.ts';
import { GARDEN, ORDER_BOARD, SCHOOL, STALL, SUGAR_BENCH, THEATRE } from '../harness/things.ts';
import { home } from '../panels/main/town.ts';
import type { BySight } from './bySight.ts';
import * as leisure from './leisureBySight.ts';
import type { Errands } from './sitting.ts';
import { countsIn, isEnough, numberIn } from './words.ts';

// The player's errands by sight, beside running the houses.

type Sight = (town: BySight) => Promise<void>;

const DOCK = 1005;

/** Builds what can be paid. */
const build: Sight = async (town) => {
  const { eye, player, task, tell } = town;
  for (const kind of [/^Food$/, /^Leisure$/]) {
    if (!(await eye.go(/^Build$/, kind))) return;
    for (const house of town.rows('RightUI.Bg_2.List_2')) {
      if (player.node(`${house}.Lock`).visible) continue;
      const name = eye.words(`${house}.Name`);
      await eye.press(`${house}.Button_List_2`);
      const price = eye.words('BuildingInfo.Info.List_3').split('\n');
      if (price.every(isEnough)) {
        await eye.raise();
        tell(`builds ${name}`);
        break;
      }
      if (task.includes(`Build: ${name}`)) town.saving = countsIn(price[0] ?? '')[1];
      tell(`can't build ${name}: ${price}`);
      town.miss('BuildingInfo.Info.List_3');
      // The details lie over the next houses until something else is touched.
      await eye.follow(kind);
    }
  }
};

/** Sends the builders wherever they can make a house better, or only where the main task wants it. */
const improve =
  (isForTask: boolean): Sight =>
  async (town) => {
    const { eye, player, tell } = town;
    for (const house of town.houses()) {
      const name = town.nameOf(house);
      if ((isForTask && name !== town.favourite) || !town.canUpgrade(name) || !(await town.enter(house))) continue;
      if (!(await eye.follow(/^Upgrade$/)) || player.panel !== 'UpgradeBuilding') continue;
      const price = eye.words('Upgrade.Content.List_1').split('\n');
      const [, coins] = countsIn(price[0] ?? '');
      if (!price.slice(1).every(isEnough)) town.miss('Upgrade.Content.List_1');
      else if (!player.node('Upgrade.UpgradeBtn').gray && town.canUpgrade(name, coins)) {
        town.coins -= coins;
        await eye.press('Upgrade.UpgradeBtn');
        tell(`${name} rises for ${price}`);
        await player.wait(3000);
      }
    }
  };

/** Takes lessons, as long as a purse holds this many times their price. */
const lessons =
  (reserve: number): Sight =>
  async (town) => {
    const { eye, player, tell } = town;
    await town.enter(SCHOOL);
    if (await eye.use('Main.Function.OpenUpgradeBtn')) {
      if (await eye.use('Upgrade.Bg.Info.UpgradeBtn')) {
        tell(`school: ${eye.words().slice(0, 80)}`);
        await player.wait(3000);
      }
      await town.enter(SCHOOL);
    }
    await eye.press('Main.Function.StudyBtn');
    for (const lesson of town.rows('Study.Bg.List_4'))
      for (let i = 0; i < 4 && eye.offers(`${lesson}.Bottom.Button_List_4`); i++) {
        const price = numberIn(eye.words(`${lesson}.Bottom`).split('/').at(-1) ?? '');
        if (town.coins < reserve * price) return;
        town.coins -= price;
        await eye.press(`${lesson}.Bottom.Button_List_4`);
        await eye.use(`${lesson}.Bottom.Button_List_4`);
      }
  };

/** Rubs the sugar until the picture is made. */
const research: Sight = async (town) => {
  const { eye, player, tell } = town;
  for (let tries = 0; tries < 4; tries++) {
    await town.enter(SCHOOL);
    const points = eye.words('Main.Detail.Need.Box_2').split(': ').at(-1) ?? '';
    const energy = eye.words('Main.Detail.Need.Box_3.List_Need');
    if (!isEnough(points) || !isEnough(energy) || !(await eye.follow(/^Research$/))) return;
    await player.wait(1000);
    for (let i = 0; i < 34; i++) await player.swipe(i % 2 ? 'left' : 'right');
    await player.wait(2000);
    tell(`research: ${eye.words().slice(0, 80)}`);
    await eye.back();
  }
};

/** Stops the needle where the field is. */
const play: Sight = async (town) => {
  const { eye, player, tell } = town;
  await town.enter(SCHOOL);
  if (!(await eye.follow(/^Skill games$/))) return;
  const levels = [...town.rows('Main.List_2')].filter((level) => /Play/.test(eye.words(level)));
  const last = levels.at(-1);
  if (!last) return;
  await eye.press(`${last}.Main.ChallengeBtn`);
  // News of a higher level may come over the game.
  for (let i = 0; player.panel !== 'SelectGame'; i++) {
    if (i > 3000) throw new Error(`The game has no end: ${eye.words()}`);
    if (player.panel !== 'GameArrow') await eye.goOn();
    else if (player.node('BoxResult').visible) {
      tell(`game: ${eye.words('BoxResult')}`);
      await eye.press('BoxResult.CloseButton');
    } else if (Math.abs(player.node('Box.Arrow').angle) < 8) await player.fingers.longPress(50);
    else await player.wait(50);
  }
};

const bounties: Sight = async (town) => {
  const { eye, player, tell } = town;
  if (!(await eye.go(/^Activities$/, /^Bounties$/)) || player.panel !== 'BountyOrder') return;
  for (const bounty of town.rows('OrderPlace.List_Order')) {
    if (player.node(`${bounty}.BtnReward`).visible) {
      await eye.press(`${bounty}.BtnReward`);
      await eye.press('OrderReward.CityBtn');
      tell(`bounty done: ${eye.words().slice(0, 40)}`);
      return bounties(town);
    } else if (player.node(`${bounty}.BtnCheck`).visible && isEnough(eye.words(`${bounty}.BoxItem.Number`))) {
      await eye.press(`${bounty}.BtnCheck`, 'BountyDetail.CardBtn');
      let isReady = false;
      // Some ask for two.
      for (const one of town.rows('Card.List_Card'))
        if (!/At work|Away/.test(eye.words(one))) isReady = (await eye.use(`${one}.Button_List_Card`)) || isReady;
      // Only for the main task may a kitchen stand idle.
      town.isCalling = !isReady && /bounties/.test(town.task);
      if (!isReady) return;
      await eye.press('Card.ConfirmBtn', 'BountyDetail.SetOffBtn');
      tell(`sets off: ${player.toasts()} ${player.panel}`);
      if (player.panel !== 'BountyOrder') await eye.back();
      if (player.panel === 'BountyOrder' && player.node('BountyDetail').visible) await eye.back();
    }
  }
};

const ships: Sight = async (town) => {
  const { eye, player, tell } = town;
  if (!(await town.enter(DOCK)) || player.panel !== 'ShipOrder') return;
  town.forget('dock');
  for (const ship of town.rows('Order.List_1')) {
    if (await eye.use(`${ship}.Owned.Button_List_1`)) tell('a ship is back');
    for (const load of [1, 2, 3, 4].map((place) => `${ship}.Owned.Order_${place}`)) {
      if (!(await eye.use(`${load}.OrderBtn`)) || !player.node('Packing').visible) continue;
      const count = eye.words('Packing.Number');
      tell(`load ${eye.words('Packing.Name')} ${count}`);
      if (!isEnough(count)) town.want('dock', player.node<Image>('Packing.Item.Icon').skin, countsIn(count)[1]);
      await eye.press(isEnough(count) ? 'Packing.PackBtn' : 'Packing.CloseButton');
    }
  }
};

/** Collects the takings of the stall, and sells what there is plenty of. */
const sell: Sight = async (town) => {
  const { eye, player, tell } = town;
  await town.enter(STALL);
  await eye.use('GetBtn');
  for (const place of town.rows('Common.List_1')) {
    if (!(await eye.use(`${place}.Button_List_1`))) continue;
    // Goods that lie there already are only shown.
    if (player.panel !== 'Stall') await eye.back();
    if (!player.node('Warehouse').visible) continue;
    for (const goods of town.rows('Warehouse.Bg.Frame.List_4')) {
      await eye.press(`${goods}.Button_List_4`);
      const count = numberIn(eye.words('Warehouse.Frame.List_2').split('\n')[3] ?? '');
      if (count <= (town.isFull ? 5 : 12)) continue;
      tell(`sells ${eye.words(goods)}: ${count}`);
      await eye.follow(/^Put on sale$/, /^(Confirm|Use|Put on sale)$/);
      break;
    }
    for (let i = 0; i < 3 && (player.panel !== 'Stall' || player.node('Warehouse').visible); i++) await eye.back();
  }
};

/** Sees to it that somebody works at a certain place. */
const employ =
  (house: number, place: number): Sight =>
  async (town) => {
    const { eye, player } = town;
    const row = `Production.List_8.${place}`;
    if (!town.houses().includes(house) || !(await town.enter(house)) || player.panel !== 'Product') return;
    if (!player.node(`${row}.UnLockBox`).visible && (await eye.use(`${row}.Bg_7.OpenLineBtn`))) await player.wait(3000);
    if (eye.words(`${row}.UnLockBox.State`) !== 'No staff yet') return;
    await eye.press(`${row}.UnLockBox.Button_List_8`);
    // All staff are busy: a helper comes for coins.
    if (!(await town.choose(/^Assign$/m)) && (await town.choose(/^(150|900)$/m))) await town.choose(/^Assign$/m);
  };

export const sights: Errands<BySight> = {
  ...leisure,
  bounties,
  build,
  async exchange({ eye }) {
    await eye.go(/^More$/, /^Shop$/, /^Exchange$/, /Star Pin/, /^Buy/);
  },
  async land({ eye, player, tell }) {
    await eye.go();
    const button = home().getUnlockButton();
    if (button?.visible && (await eye.panTo(button))) {
      await player.tap(button);
      tell(`land: ${eye.words()}`);
      await eye.follow(/^Confirm$/);
    }
  },
  async look({ eye }) {
    await eye.go(/^Build$/, /^Leisure$/, /^Chess Pavilion$/);
  },
  async makeRoom(town) {
    await town.eye.go(/^More$/, /^Warehouse$/, /^More room$/, /^Confirm$/);
    await sell(town);
    town.isFull = false;
  },
  makeWorks: employ(SUGAR_BENCH, 0),
  async ordersOfTheDay(town) {
    await town.enter(ORDER_BOARD);
    await town.eye.press('Order.DailyReward.DailyBtn');
  },
  play,
  async repair(town) {
    const { eye, player } = town;
    await town.enter(THEATRE);
    await player.tap(eye.over(THEATRE, 'BubbleBox', 'BuildingFixButton'));
    await eye.press('ConsumeBox.ConfirmButton');
    await player.wait(3000);
  },
  research,
  /** Spends energy where somebody needs strength, as long as there is any, and else takes the way that everybody can take. */
  async road(town) {
    const { eye, player, tell } = town;
    if (!(await eye.go(/^Activities$/, /^On the road$/))) return;
    const signs = player.node('BigEventViewRoot.Root.EventBox').nodes.map(({ name }) => name);
    for (const sign of signs) {
      await eye.use(`BigEventViewRoot.Root.EventBox.${sign}`);
      if (!player.node('Main').visible) continue;
      const before = eye.words('Main');
      const choices = [...town.rows('Main.Box_1.List_1')];
      for (const choice of [...choices.filter((one) => /Energy/.test(eye.words(one))), choices[0]])
        if (player.node('Main.Box_1').visible) await eye.use(`${choice}.Button_List_1`);
      await player.wait(3000);
      tell(`${before} => ${eye.words('Main')}`);
      await eye.back();
    }
  },
  secondPlace: employ(GARDEN, 1),
  sell,
  ships,
  /** Buys building materials that were missing. */
  async shop(town) {
    const { eye, missing, player, tell } = town;
    if (!missing.size || !(await eye.go(/^More$/, /^Shop$/, /^Builder's Yard$/))) return;
    for (const goods of town.rows('Bg_2.List_2')) {
      const name = eye.words(`${goods}.Name`);
      if (!missing.has(player.node<Image>(`${goods}.Item.Icon`).skin)) continue;
      if (!town.canSpend(numberIn(eye.words(`${goods}.Price`)))) continue;
      await eye.press(`${goods}.Button_List_2`);
      if (await eye.follow(/^Buy/)) tell(`buys ${name}`);
      // Goods that the warehouse can't hold stay on offer.
      if (player.node('Buy').visible) await eye.back();
    }
    missing.clear();
  },
  async staff({ eye, task }) {
    // The card that the main task names gets everything.
    const favourite = /^([^,:]+): (level|\d+ star)/.exec(task)?.[1];
    if (favourite && (await eye.go(/^Staff$/, new RegExp(`^${favourite}$`)))) return eye.followDots();
    if (!(await eye.go(/^Staff$/))) return;
    await eye.followDots();
    if (await eye.follow(/^Still to come$/)) await eye.followDots();
  },
  study: lessons(4),
  studyForTask: lessons(1),
  upgrade: improve(false),
  upgradeForTask: improve(true),
  /** Helps the visitors in town. */
  async visitors(town) {
    const { eye, player } = town;
    town.forget('visitors');
    for (const place of [0, 1, 2]) {
      if (!(await eye.go(/^Visitors$/)) || player.panel !== 'VisitTaskList') return;
      if (place >= player.node<List>('Main.List_1').array.length) return;
      await eye.press(`Main.List_1.${place}.Button_List_1`);
      if (player.panel === ('VisitTask' as PanelKey) && player.node('Dialog.Need').visible)
        for (const { name, need } of town.needs('Dialog.Need.List_2')) town.want('visitors', name, need);
      await eye.follow(/^All done$/);
      if (player.panel === ('VisitTask' as PanelKey)) await eye.back();
    }
  },
};
