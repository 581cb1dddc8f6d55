/** The channels of the chat: rows of "Talk". */
export const CHANNEL = { town: 101, news: 102, letters: 103 } as const;

/** The longest line, in UTF-16 code units. */
export const LONGEST_LINE = 50;

/** Makes one line of what a player wrote. Control characters go, as they could break the line or turn it around. */
export const asLine = (text: string): string =>
  text.replace(/[\p{Cc}\p{Zl}\p{Zp}\u202a-\u202e\u2066-\u2069]+/gu, ' ').trim();

/** Whether a text has anything to see or to hear. */
export const saysSomething = (text: string): boolean =>
  // U+2800 is the empty sign of braille.
  /[^\p{Cc}\p{Cf}\p{Z}\p{Default_Ignorable_Code_Point}\u2800]/u.test(text);

/** Kinds of news, as "SystemMessageCfg" numbers them. */
export const NEWS = {
  stage: 1,
  cardLevel: 2,
  cardStar: 3,
  building: 4,
  recipe: 5,
  townValue: 6,
  town: 7,
} as const;
