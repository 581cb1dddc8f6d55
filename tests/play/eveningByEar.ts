import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { CHARACTER } from '../harness/devices.ts';
import type { Way } from '../harness/fingers.ts';
import type { Player } from '../harness/player.ts';
import { HEARD, news, QUICK, swipesTo, toHandOver } from './ear.ts';
import { type Evening, evening } from './evening.ts';
import { startOf } from './words.ts';

/** How long the server takes to reply, in milliseconds. */
const ANSWER = 200;

/** Panels that go on with a double tap. */
const passing: readonly (PanelKey | undefined)[] = ['RewardDialog', 'FunctionOpen', 'PlotDialog'];

const houses = [/^Buildings/, /^All buildings/] as const;
const school = [...houses, /^School/, /^School of/] as const;

/**
 * Somebody who plays by ear every evening: with a quick voice, the lists in mind, the shorter way round, and ears only
 * for what is needed.
 */
class Regular {
  /** The last speech. */
  here = '';

  constructor(
    readonly player: Player,
    readonly tell: (event: string) => void,
  ) {}

  /** Listens until these words are said, or all that matters; returns whether they are in what is heard. */
  async hear(words = /^/): Promise<boolean> {
    const heard = this.player.heard().trim().split('\n').at(-1);
    if (heard) this.here = heard;
    const said = words.exec(this.here);
    const length = Math.min(said ? said.index + said[0].length : 0, news.exec(this.here)?.[0].length ?? 0);
    await this.player.wait(Math.max(0, length * QUICK - HEARD));
    return !!said;
  }

  /** Swipes to an entry; returns whether it is there. */
  async to(entry: RegExp): Promise<boolean> {
    const { curButtonList = [], curIndex = 0 } = game.PanelManager.curCtrl ?? {};
    const list = [...curButtonList.slice(curIndex), ...curButtonList.slice(0, curIndex)];
    const onward = list.findIndex(({ TTS }) => entry.test(TTS));
    if (onward < 0) return false;
    for (const swipe of swipesTo(curIndex, (curIndex + onward) % list.length, list.length)) await this.swipe(...swipe);
    return this.hear(entry);
  }

  /** Goes to one entry after the other and opens it; returns whether all were there. */
  async open(...entries: RegExp[]): Promise<boolean> {
    for (const entry of entries) {
      if (!(await this.to(entry))) return false;
      await this.#tap();
      // What a reward is, they hear before they tap.
      while (passing.includes(this.player.panel)) await this.#tap();
    }
    return true;
  }

  async #tap(): Promise<void> {
    await this.player.doubleTap();
    await this.player.wait(ANSWER);
    await this.hear();
    this.tell(`double tap: ${this.here}`);
  }

  async swipe(way: Way, fingers = 1): Promise<void> {
    await this.player.swipe(way, fingers);
    await this.hear();
    this.tell(`${way} with ${fingers}: ${this.here}`);
  }

  async goHome(): Promise<void> {
    if (this.player.panel !== 'MainUI' || game.PanelManager.curCtrl?.curLevel !== 1 || !/^Buildings/.test(this.here))
      await this.swipe('down');
  }

  /** Collects what is ready, and gives work to idle staff. */
  async #seeTo(): Promise<void> {
    await this.open(/^Collect all|^While you were away.*double tap to collect/);
    if (this.player.panel === 'Product') await this.open(/,products,[1-9]/, /double tap to make it/);
    while (this.player.panel !== 'MainUI') await this.swipe('up');
  }

  readonly ways = {
    'what waits': async () => {
      for (let i = 0; i < 15; i++) await this.swipe('right');
    },
    houses: async () => {
      await this.open(...houses);
      const seen = ['-'];
      // Products that are done again by then are left for later.
      while (await this.open(new RegExp(`^(?!${seen.join('|')}).*(ready|coins) to collect`))) {
        await this.#seeTo();
        seen.push(startOf(this.here));
      }
    },
    orders: async () => {
      await this.open(...houses, /^Order Board/);
      while (await this.open(...toHandOver(this.here)));
    },
    'main task': async () => void (await this.open(/^Main task/)),
    lessons: async () => {
      await this.open(...school, /^Lessons/);
      for (let i = 0; i < 3; i++) await this.open(/double tap to study/, /double tap to collect the points/);
    },
    'skill game': async () => void (await this.open(...school, /^Skill games/, /^Arrow/, /double tap to choose/)),
    'daily tasks': async () => {
      await this.open(/^Specials/, /^Daily and weekly/);
      while (await this.open(/done, double tap to collect/));
      await this.open(/^Daily chests.*ready/);
    },
    meal: async () => void (await this.open(/^Activities/, /^Eat and rest/)),
    'gifts of friends': async () => {
      await this.open(/^Friends/, /^My friends/, /^Gifts/);
      await this.open(/^Collect/);
      await this.open(/^Send/);
    },
    mail: async () => void (await this.open(/^More/, /^Mail/, /^Collect all/)),
    shop: async () => {
      await this.open(/^More/, /^Shop/, /^Pedlar/, /double tap to hear more/, /for \d+ Coins/, /^Buy it/);
    },
    leaving: async () => {
      await this.open(/^More/, /^Settings/, /^Screen curtain/, /^Leave the game/);
      await this.swipe('up');
    },
  };
}

/** An evening by ear. */
export async function eveningByEar(player: Player, tell: (event: string) => void): Promise<Evening> {
  player.devices.character = QUICK;
  const regular = new Regular(player, tell);
  const cost = await evening(player, regular.ways, () => regular.goHome());
  player.devices.character = CHARACTER;
  return cost;
}
