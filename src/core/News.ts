/** How a dot looks, and where it sits on its node. */
export interface DotOptions {
  /** For what merely could be done: a green arrow that keeps still. */
  readonly isQuiet?: boolean;
  /** Address of another picture. */
  readonly customImg?: string;
  readonly scale?: number;
  /** The place of the dot's upper right corner; without one it sticks to the corner of its node. */
  readonly position?: { readonly x: number; readonly y: number };
  /** How far it stays from the right and the upper edge. */
  readonly layout?: { readonly right: number; readonly top: number };
}

/**
 * Whether there is news: in a list about the row's record, for the ear about the entry's. A number is the row of
 * "TextTTS" that is said in place of "new".
 */
// biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
export type NewsRule = (record: any) => boolean | number;

interface Mark {
  /** Draws a dot on the node. Without it there is only something to hear. */
  readonly eye?: NewsRule;
  /** Without it the ear is told what the eye sees; false where the entry's own words say so. */
  readonly ear?: NewsRule | false;
  // biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
  readonly look?: DotOptions | ((record: any) => DotOptions);
}

/**
 * What is new on a panel. The key is the path of the node that carries the dot; one that begins with a list's name means
 * each of its cells. The entry that tells of it has the node's name, or for a list `Button_` and the list's name.
 */
export type News = Readonly<Record<string, NewsRule | Mark>>;
