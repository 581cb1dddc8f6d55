/** The longest texts of each sort that screens put together themselves, for the text-fit check. */
export const samples = {
  /** Upon an item. */
  count: ['999K', '99.99万'],
  /** In a line of its own. */
  amount: ['999.99K', '9999.99万'],
  /** Owned and needed. */
  share: ['999.99K/999.99K'],
  time: ['23h 59m', '23小时59分'],
  /** Names that players give themselves. */
  player: ['五香豆腐干大王', 'Wandering Cook'],
  /** Fifty characters, as many as a line of the chat may have. */
  chat: ['今天的烤冷面真好吃，大家都来尝尝吧！', 'The grilled noodles are so good today, come and try!'],
  percent: ['100%'],
  level: ['100'],
} as const;
