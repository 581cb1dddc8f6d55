/** The channels of the chat: rows of "Talk". */
export const CHANNEL = { town: 101, news: 102, letters: 103 } as const;

/** The longest line, in UTF-16 code units. */
export const LONGEST_LINE = 50;

/** What somebody wrote, as one line. Signs that only steer a device could tear it apart or turn it around. */
export const asLine = (text: string): string =>
  text.replace(/[\p{Cc}\p{Zl}\p{Zp}\u202a-\u202e\u2066-\u2069]+/gu, ' ').trim();

/** Whether there is anything in it to see or to hear. */
export const saysSomething = (text: string): boolean =>
  // The last is an empty sign of braille.
  /[^\p{Cc}\p{Cf}\p{Z}\p{Default_Ignorable_Code_Point}\u2800]/u.test(text);

/** What a piece of news is about, as "SystemMessageCfg" counts it. */
export const NEWS = {
  stage: 1,
  cardLevel: 2,
  cardStar: 3,
  building: 4,
  recipe: 5,
  townValue: 6,
  town: 7,
} as const;
