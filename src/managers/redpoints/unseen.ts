import { game } from '../../core/game.ts';
import { readStored, writeStored } from '../../core/storedRecord.ts';
import { WAREHOUSE } from '../../rules/warehouse.ts';

type Ids = readonly number[];
const none: Ids = [];

/** The lists that the device keeps for each role. */
const newRecord = {
  roleImageList: none,
  roleHeadList: none,
  roleHeadFrameList: none,
  chatBubbleList: none,
  firstOpenCommonShop: none,
  firstOpenTimeLimitShop: none,
  firstOpenMysteriousShop: none,
  firstOpenRecharge: false,
  /** This list stays empty on the device: the server sends in each session who asks for friendship. */
  friendApplyList: none,
};

/** The lists that are forgotten when the connection ends. */
const newSession = {
  unlockedBuildings: none,
  helpedOrders: none,
  boughtForBackpack: none,
  boughtForWarehouse: none,
  applicants: none,
  usableItems: none,
};

export type UnseenList =
  Exclude<keyof typeof newRecord, 'firstOpenRecharge' | 'friendApplyList'> | keyof typeof newSession;

/** The list that keeps bought items until the player has looked at them. */
export const boughtList = (inventory?: number): UnseenList =>
  inventory === WAREHOUSE ? 'boughtForWarehouse' : 'boughtForBackpack';

type Lists = { readonly [list in UnseenList]?: Ids };
/** Older records may lack a list. */
type Stored = Lists & { readonly firstOpenRecharge?: boolean };

/** The ids of all news that the player has not looked at. */
export class Unseen {
  #session: Lists = newSession;
  #record: Stored = newRecord;
  /** The key of the record on the device. */
  #key?: string;

  /** Whether a list holds an id, or without one any id. */
  has(list: UnseenList, id?: number | null): boolean {
    const ids = this.ids(list);
    return id == null ? ids.length > 0 : ids.includes(id);
  }

  ids(list: UnseenList): Ids {
    return (list in newSession ? this.#session : this.#stored)[list] ?? none;
  }

  add(list: UnseenList, ids: Ids): void {
    const known = this.ids(list);
    const all = [...new Set([...known, ...ids])];
    if (all.length > known.length) this.replace(list, all);
  }

  /** Takes an id out of a list; without one, all of them. */
  remove(list: UnseenList, id?: number | null): void {
    if (this.has(list, id)) this.replace(list, id == null ? none : this.ids(list).filter((other) => other !== id));
  }

  replace(list: UnseenList, ids: Ids): void {
    if (list in newSession) this.#session = { ...this.#session, [list]: ids };
    else this.#store({ [list]: ids });
  }

  /** The recharge panel waits for its first visit of the day. */
  get firstOpenRecharge(): boolean {
    return !!this.#stored.firstOpenRecharge;
  }
  set firstOpenRecharge(waits: boolean) {
    if (waits !== this.firstOpenRecharge) this.#store({ firstOpenRecharge: waits });
  }

  endSession(): void {
    this.#session = newSession;
  }

  /** The record of the role that plays now. */
  get #stored(): Stored {
    const key = `RedPointInfo_${game.RoleManager.getServerId()}_${game.RoleManager.getRoleId()}`;
    if (key !== this.#key) {
      this.#key = key;
      this.#record = readStored(key, newRecord) ?? newRecord;
    }
    return this.#record;
  }

  #store(change: Stored): void {
    this.#record = { ...this.#stored, ...change };
    writeStored(this.#key as string, this.#record);
  }
}
