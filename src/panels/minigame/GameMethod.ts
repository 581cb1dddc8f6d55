import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import { accented, colored, entry, type FocusItem, nameOf, spoken, text } from '../../core/words.ts';
import { type List, type Node, random, tweens } from '../../engine/index.ts';
import type { RewardInfo } from '../../net/proto.gen.ts';
import { artOf, exactCount } from '../shared/thing.ts';

/** A random whole number between the two, both included. */
export const between = ([least = 0, most = 0]: readonly number[]): number =>
  least + Math.floor(random() * (most - least + 1));

export function shuffled<T>(list: readonly T[]): T[] {
  const rest = [...list];
  return list.map(() => rest.splice(Math.floor(random() * rest.length), 1)[0] as T);
}

/** Milliseconds in which nobody can answer what is new. A touch so soon was meant for what came before. */
export const REACTION = 300;

/** The size to which the large word before a round shrinks, and the milliseconds that it takes. */
const SMALL = 85 / 150;
const SHRINK_TIME = 600;

/** The looks of a round in the row of rounds. */
export type Look = 'Wait' | 'Dog' | 'Lose' | 'Win';
const everyLook: readonly Look[] = ['Wait', 'Dog', 'Lose', 'Win'];

/** A column of a level. Play by ear has a column of its own, which is easier. */
export const ruleOf = <R, K extends keyof R & string>(row: R & Record<`${K}Blind`, R[K]>, name: K): R[K] =>
  game.AccessHandler.isAccessibility ? (row[`${name}Blind`] as R[K]) : row[name];

export class GameMethod extends PanelMethod {
  static showCaption(root: Node, words: string): void {
    fill(root, { Timer: { visible: !!words } });
    for (const name of ['Countdown', 'Countdown_1']) {
      const label = root.find(name) as Node;
      label.fill(words);
      tweens.stop(label.scale);
      label.scale.set(1);
      tweens.to(label.scale, { x: SMALL, y: SMALL }, SHRINK_TIME);
    }
  }

  /** Shows the result of each round, below the game and in its result. */
  static showRounds(lists: readonly (Node | undefined)[], looks: readonly Look[], all = everyLook): void {
    const cells = looks.map((look) => Object.fromEntries(all.map((one) => [one, { visible: one === look }])));
    for (const list of lists) (list as List).array = cells;
  }

  /** Shows the rounds that were won and lost. `isOpen` highlights the present one. */
  static showResults(root: Node, rounds: number, results: readonly boolean[], isOpen: boolean): void {
    const looks = Array.from({ length: rounds }, (_, round): Look => {
      const result = results[round];
      if (result !== undefined) return result ? 'Win' : 'Lose';
      return isOpen && round === results.length ? 'Dog' : 'Wait';
    });
    GameMethod.showRounds([root.find('Box.ResultList'), root.find('BoxResult.ResultList')], looks);
  }

  /**
   * Shows the result of the game with its reward: the picture of the first thing, and below it the names of all. Where
   * there is none, the otter shares the player's joy or sorrow.
   */
  static showResult(box: Node, isWon: boolean, reward: RewardInfo): void {
    const things = game.ItemManager.getListByRewardInfo(reward);
    const [thing] = things;
    fill(box, {
      success: { visible: isWon },
      faile: { visible: !isWon },
      rewardItem: { visible: !!thing },
      Otter: { visible: !thing, animation: isWon ? 'Success' : 'Fail' },
    });
    box.visible = true;
    if (!thing) return;
    const [first, ...more] = things.map(
      (one) => accented(nameOf(one.table)) + text(Show.prizeCount, colored(exactCount(one))),
    );
    const words = [text(Show.youGet, first), more.join('  ')].filter(Boolean).join('\n');
    fill(box, { 'rewardItem.Label': words, 'rewardItem.ImageItem': artOf(thing).Icon });
  }

  /** For a lost game the entry says the score, which is shown above the reward. */
  static resultEntry(button: string, isWon: boolean, score: string, reward: RewardInfo): FocusItem {
    const rewards = game.ItemManager.getListTTSByRewardInfo(reward);
    return entry(button, isWon ? spoken(Say.youWon, rewards) : spoken(Say.notThisTime, score + rewards));
  }
}
