import type { Say } from './named.gen.ts';

/** The look of a dot and its place on the node. */
export interface DotOptions {
  /** The news is about something that could be done: a green arrow that doesn't move. */
  readonly isQuiet?: boolean;
  /** Address of another picture. */
  readonly customImg?: string;
  readonly scale?: number;
  /** The place of the dot's upper right corner; without one it sticks to the corner of its node. */
  readonly position?: { readonly x: number; readonly y: number };
  /** The distance from the right and the upper edge. */
  readonly layout?: { readonly right: number; readonly top: number };
}

/** Whether a row's record has news, or an entry's. A text is said in place of "new". */
// biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
export type NewsRule = (record: any) => boolean | Say;

interface Mark {
  /** Draws a dot on the node. Without this rule the news is only heard. */
  readonly eye?: NewsRule;
  /** Lets the entry say the news. Without this rule `eye` decides; false means that the entry's own words include it. */
  readonly ear?: NewsRule | false;
  // biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
  readonly look?: DotOptions | ((record: any) => DotOptions);
}

/**
 * The news on a panel. The key is the path of the node with the dot; a path that begins with a list's name means each
 * cell of the list. The spoken entry has the node's name, or for a list `Button_` and the list's name.
 */
export type News = Readonly<Record<string, NewsRule | Mark>>;
