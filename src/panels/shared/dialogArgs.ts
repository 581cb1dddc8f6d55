import type { Say } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import type { Conditions } from '../../rules/conditions.ts';
import type { Priced } from '../../rules/prices.ts';

/** A thing to look at: an owned item, a reward, a price. */
export type ShownThing = Partial<RewardEntry> & Pick<RewardEntry, 'count' | 'table'>;

/** A question; all parts are optional. The second text is only shown, the prompt only spoken. */
export type Question = readonly [title?: string, main?: string, second?: string, confirm?: string, prompt?: Say | ''];

/** The settings for the choice of an amount. */
export interface CountArgs {
  readonly data: ItemRecord;
  readonly title?: string;
  /** The label of the button. */
  readonly confirm?: string;
  /** The highest amount; 100 without it. */
  readonly most?: number;
  /** The first amount. */
  readonly count?: number;
  /** False: no further question follows. */
  readonly isTwoConfirm?: boolean;
}

export interface PayArgs {
  /** The thing may be locked. */
  readonly data: Priced & Conditions;
  readonly title: string;
  /** The text above the price. */
  readonly show: string;
  /** The words before the price. */
  readonly TTS: string;
}

/** The contents of a box, or of a limited lottery. */
export type Contents = readonly [thing: ShownThing, kind: 1] | readonly [lottery: Tables['LimitLottery'], kind: 2];

type Answer = () => void;

/** The opening arguments: the type, its data, and the callbacks for yes and no. */
export type DialogArgs =
  /** `pays`: the yes counts only if the player has seen or heard the question. */
  | readonly [type: 1, question?: Question, yes?: Answer, no?: Answer, pays?: boolean]
  /** An item with a button to sell it. */
  | readonly [type: 2, item: readonly [ItemRecord], sell?: Answer, no?: Answer]
  | readonly [type: 3, count: CountArgs, use?: (count: number) => void, no?: Answer]
  /** An item with the places where to get it. */
  | readonly [type: 5, thing: readonly [ShownThing]]
  | readonly [type: 6, price: PayArgs, pay: Answer, no?: Answer]
  | readonly [type: 7, contents: Contents, yes?: undefined, no?: Answer];
