/** The channels of the chat: rows of "Talk". */
export const CHANNEL = { town: 101, news: 102, letters: 103 } as const;

/** The longest line, in UTF-16 code units. */
export const LONGEST_LINE = 50;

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
