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
