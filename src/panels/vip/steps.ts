import { Say, Show } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { errorText, spoken, text } from '../../core/words.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import type { Panel } from '../Panel.ts';
import { thingCell } from '../shared/thing.ts';

export type State = 'taken' | 'ready' | 'locked';

/** The spoken words for each state. */
export const said = { taken: Say.alreadyCollected, ready: Say.ready, locked: Say.stepNotReached } as const;

export const stepCell = (row: Tables['RoleVip' | 'ServerVipLevel'], level: string, state: State, isNext: boolean) => ({
  Level: level,
  List_1: rewardsOf(row).map(thingCell),
  Next: { visible: isNext },
  Lit: { visible: state === 'ready' },
  Button_List_2: { visible: state !== 'taken', gray: state === 'locked' },
  Got: { visible: state === 'taken' },
  data: row,
});

/** Tells why a reward can't be collected. The server refuses those that are ready, too. */
export function refuseStep(ctrl: Panel, state: State, locked: { readonly shown: number; readonly said: number }): void {
  if (state === 'taken') ctrl.refuse(text(Show.alreadyCollected), spoken(said.taken));
  if (state === 'ready') ctrl.refuse(errorText());
  if (state === 'locked') ctrl.refuse(text(locked.shown), spoken(locked.said));
}
