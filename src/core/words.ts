import { game } from './game.ts';
import { Say, type SayEarly, Show, type ShowEarly } from './named.gen.ts';
import type { Values } from './named.ts';

/** Shown words, a row of "Text". */
export const text = <K extends Show | 0>(id: K, ...values: Values<'Text', K>): string =>
  game.StringUtil.getString('Text', id, ...values);

/** Spoken words, a row of "TextTTS". */
export const spoken = <K extends Say | 0>(id: K, ...values: Values<'TextTTS', K>): string =>
  game.StringUtil.getString('TextTTS', id, ...values);

/** Shown words of the start, a row of "TextLoad", which is loaded before most tables. */
export const early = <K extends ShowEarly>(id: K, ...values: Values<'TextLoad', K>): string =>
  game.StringUtil.getString('TextLoad', id, ...values);

/** Spoken words of the start, a row of "TextTTSLoad". */
export const earlySpoken = <K extends SayEarly>(id: K, ...values: Values<'TextTTSLoad', K>): string =>
  game.StringUtil.getString('TextTTSLoad', id, ...values);

/** Advice for players who come to a list: how to move in it, and how to leave it. Rows of "TextTTS". */
export const MOVING = [Say.swipeToSelect, Say.swipeUpToReturn] as const;

/** Colours for numbers that are enough or better, and for those that are too small. */
export const GREEN = '#56c356';
export const RED = '#de4f2e';

/** Words in green, or in red when something is not enough. */
export const colored = (words: string | number, isEnough = true): string =>
  game.StringUtil.getColorText(String(words), isEnough ? GREEN : RED);

/** A name or a number that stands out among other words. */
export const accented = (words: string | number): string => game.StringUtil.getColorText(String(words), '#d96f32');

/** "This is not possible right now", in "TextErrorCode". */
const NOT_NOW = 212;

/** The reason for a refusal of the server, a row of "TextErrorCode". A server may know reasons that the table lacks. */
export const errorText = (code = NOT_NOW): string =>
  game.StringUtil.getString('TextErrorCode', code) || game.StringUtil.getString('TextErrorCode', NOT_NOW);

/** The name of a craft, or of what a craft, a card or a player has reached, a row of "TextStage"; empty without one. */
export const stageName = (id = 0): string => (id ? game.StringUtil.getString('TextStage', id) : '');

export const nameOf = (row?: { readonly nameId: number }): string =>
  row ? game.StringUtil.getString('TextItem', row.nameId) : '';

export function buildingName(id: number): string {
  const row = game.JsonTool.getExcelData('Building', id);
  return row ? game.StringUtil.getString('TextBuilding', row.nameId) : '';
}

/** Names in a row, for the eye. */
export const inRow = (names: readonly string[]): string => names.join(text(Show.comma));

/** Sentences for the ear, where commas already part what is in them. */
export const inSentences = (sentences: readonly string[]): string => sentences.join(`${text(Show.fullStop)} `);

/** The kinds of numbers for which a language may have words of their own. */
const kinds = ['zero', 'one', 'two', 'few', 'many', 'other'] as const;

/**
 * Picks from `day|days`: the first for one, the second for all other numbers. Russian and Arabic have more words, each
 * for one kind of number: `день|дня|дней`.
 */
export function wordsFor(count: number | undefined, words: string): string {
  const forms = words.split('|');
  const [one = '', more = one] = forms;
  if (forms.length < 3) return count === 1 ? one : more;
  const rules = new Intl.PluralRules(game.LanguageManager.tag);
  const { pluralCategories } = rules.resolvedOptions();
  const known = kinds.filter((kind) => pluralCategories.includes(kind));
  return forms[known.indexOf(rules.select(count ?? 0))] ?? (forms.at(-1) as string);
}

/**
 * The name of a thing after a number: 1 "Egg", 3 "Eggs". English has a second word for it, Chinese one that comes
 * first: 3 "张煎饼".
 */
export function nameFor(count: number | undefined, row?: { readonly nameId: number }): string {
  const name = nameOf(row);
  const words = row && game.JsonTool.getExcelData('TextItem', row.nameId);
  if (!game.LanguageManager.isChinese) return wordsFor(count, (name === words?.english && words.counted) || name);
  const [simplified = '', traditional = simplified] = (words?.measure || '个|個').split('|');
  return (game.StringUtil.getLanguageType() === 'tc' ? traditional : simplified) + name;
}

/** An amount of a thing, for the ear. Hourglass sand is a time: each piece is a second. */
export function soMany(count: number | undefined, row?: { readonly id?: number; readonly nameId: number }): string {
  const amount = game.Utilities.accelerateTime(row?.id ?? 0, count ?? 0);
  if (amount !== String(count ?? 0)) return spoken(Say.timeOf, amount, nameOf(row));
  return spoken(Say.amountOf, count, nameFor(count, row));
}

/** An entry of a panel's spoken list. */
export interface FocusItem {
  TTS: string;
  /** The thing on screen that the entry stands for. */
  gameObj: {
    /** The name of its node, by which `onClick` knows it. */
    name: string;
    /** Its place among several alike. */
    index?: number;
    id?: number;
    // biome-ignore lint/suspicious/noExplicitAny: each controller adds what it needs
    [own: string]: any;
  };
  /** The row or record behind the entry. */
  // biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
  data?: any;
  /** The id of the thing behind the entry, if another may take its place: `seqId` of an order, a line of the chat. */
  about?: unknown;
  /** The words of the entry that tell its price. Until they have been said, nothing is paid. */
  price?: string;
  /** The news of a red dot, spoken after the entry. */
  RedPointTTS?: string;
  /** The controller refuses the entry and says why. */
  isLock?: boolean;
}

/** An entry of the spoken list, for the node of this name. Its parts are spoken one after the other. */
export const entry = (name: string, ...parts: (string | number)[]): FocusItem => ({
  TTS: parts.join(','),
  gameObj: { name },
});

/** The entry that opens the panel's pages on how to play. */
export const helpEntry = (name = 'QueryBtn'): FocusItem => entry(name, spoken(Say.howToPlay));

/** An entry for one of several nodes of this name: its place, and the record that an action gets. */
export const rowEntry = (name: string, index: number, data: unknown, ...parts: (string | number)[]): FocusItem => ({
  ...entry(name, ...parts),
  gameObj: { name, index },
  data,
});

/** An entry that takes gems or money. Its price comes first, so that players know it without hearing the rest. */
export const priced = (price: string, name: string, ...parts: string[]): FocusItem => ({
  ...entry(name, price, ...parts),
  price: [price, ...parts.slice(0, 1)].join(','),
});
