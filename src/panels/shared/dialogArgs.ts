import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import type { Conditions } from '../../rules/conditions.ts';
import type { Priced } from '../../rules/prices.ts';

/** Things that can be looked at: something the player owns, a reward, a price. */
export type Thing = Partial<RewardEntry> & Pick<RewardEntry, 'count' | 'table'>;

/** A question, all of it optional. The second text is only shown; the prompt, a row of "TextTTS", is only heard. */
export type Question = readonly [
  title?: string,
  main?: string,
  second?: string,
  confirm?: string,
  prompt?: number | '',
];

/** How many of an owned item. */
export interface CountArgs {
  readonly data: ItemRecord;
  readonly title?: string;
  /** What the button says that takes the count. */
  readonly confirm?: string;
  /** The most that can be taken at once; 100 without it. */
  readonly most?: number;
  /** With which count it begins. */
  readonly count?: number;
  /** False: the count is taken without another question. */
  readonly isTwoConfirm?: boolean;
}

export interface PayArgs {
  /** The thing may be locked. */
  readonly data: Priced & Conditions;
  readonly title: string;
  /** What stands above the price. */
  readonly show: string;
  /** What is said before the price. */
  readonly TTS: string;
}

/** What a box holds, or a limited lottery. */
export type Contents = readonly [thing: Thing, kind: 1] | readonly [lottery: Tables['LimitLottery'], kind: 2];

type Answer = () => void;

/** How the common dialog is opened: its type, what the type asks for, and what follows a yes and a no. */
export type DialogArgs =
  /** A yes that pays counts only when the question was perceived. */
  | readonly [type: 1, question?: Question, yes?: Answer, no?: Answer, pays?: boolean]
  /** An item with a button to sell it. */
  | readonly [type: 2, item: readonly [ItemRecord], sell?: Answer, no?: Answer]
  | readonly [type: 3, count: CountArgs, use?: (count: number) => void, no?: Answer]
  /** An item, and where to get it. */
  | readonly [type: 5, thing: readonly [Thing]]
  | readonly [type: 6, price: PayArgs, pay: Answer, no?: Answer]
  | readonly [type: 7, contents: Contents, yes?: undefined, no?: Answer];
