/** An entry of a panel's spoken list. */
export interface FocusItem {
  TTS: string;
  /** What the entry stands for on screen. */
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
  /** What the entry is about, if another may come in its place: an order's `seqId`, a line of the chat. */
  about?: unknown;
  /** The words of the entry that tell its price. Until they have been said, nothing is paid. */
  price?: string;
  /** What a red dot tells, spoken after the entry. */
  RedPointTTS?: string;
  /** The controller refuses the entry and says why. */
  isLock?: boolean;
}
