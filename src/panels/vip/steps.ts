import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { errorText, spoken, text } from '../../core/words.ts';
import type { Panel } from '../Panel.ts';
import { artOf } from '../shared/artOf.ts';
import { exactCount } from '../shared/countOf.ts';

/** The server's own words, in "TextErrorCode". */
const NOT_NOW = 212;

/** How it stands with the reward of a level. */
export type State = 'taken' | 'ready' | 'locked';

/** What is said of each state. */
export const said = { taken: 10109, ready: 10107, locked: 10108 } as const;

interface Rewarding {
  readonly rewardType: readonly number[];
  readonly rewardId: readonly number[];
  readonly rewardNum: readonly number[];
}

export const rewardsOf = ({ rewardType: types, rewardId: ids, rewardNum: counts }: Rewarding): readonly RewardEntry[] =>
  game.ItemManager.getListByArray({ types, ids, counts });

/** The record of a level's cell. */
export const stepCell = <T extends Rewarding>(row: T, level: number, state: State) => ({
  Level: String(level),
  List_1: rewardsOf(row).map((thing) => ({
    ...artOf(thing),
    Number: exactCount(thing),
    data: thing,
  })),
  // A reward that can't be collected yet has no button; the number beside it tells when.
  Button_List_2: { visible: state === 'ready' },
  Lock: { visible: state === 'locked' },
  Got: { visible: state === 'taken' },
  LevelBtn4A11y: { visible: game.AccessHandler.isAccessibility },
  data: row,
});

/** Says why a level's reward can't be collected; the server doesn't hand out those that are ready, either. */
export function refuseStep(ctrl: Panel, state: State, locked: { readonly shown: number; readonly said: number }): void {
  if (state === 'taken') ctrl.refuse(text(10253), spoken(said.taken));
  if (state === 'ready') ctrl.refuse(errorText(NOT_NOW));
  if (state === 'locked') ctrl.refuse(text(locked.shown), spoken(locked.said));
}
