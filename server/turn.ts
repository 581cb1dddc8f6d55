import { encode } from '../src/net/codec.ts';
import type { Answers, Requests, RewardInfo } from '../src/net/proto.gen.ts';
import type { Conditions } from '../src/rules/conditions.ts';
import { CURRENCY, ENERGY, HEAD, ITEM, SKILL, type Thing } from '../src/rules/things.ts';
import { type Counts, currencyList, itemLists } from './counts.ts';
import { refuse } from './refusal.ts';
import { energyOf, FOR_GOOD, type Role, recoverEnergy } from './role.ts';
import { isOpen } from './standing.ts';
import { row } from './tables.ts';

export interface Message {
  readonly name: keyof Answers;
  readonly body: Uint8Array;
}

/** Fields that are left out arrive as 0, false or empty. */
export const message = <K extends keyof Answers>(name: K, record: Partial<Answers[K]> = {}): Message => ({
  name,
  body: encode(name, record),
});

/** What requests do. One that is refused changes nothing. */
export type Answering<T = Turn> = { readonly [K in keyof Requests]?: (turn: T, request: Requests[K]) => void };

/** One request of a player, and what the rules can do with it. */
export class Turn {
  readonly #answers: Message[] = [];
  /** What the player has gained or lost. */
  readonly #currencies = new Set<number>();
  readonly #items = new Set<number>();
  readonly #heads = new Set<number>();
  readonly #skills = new Set<number>();

  /** `now` is the server's time in seconds, `roles` are those of all players. */
  constructor(
    readonly role: Role,
    readonly now: number,
    readonly roles: readonly Role[],
    readonly isInChina = false,
  ) {}

  readonly #others = new Map<number, Turn>();

  /** Another player to whom this request does or tells something. */
  readonly other = (role_id: number): Turn => {
    const known = this.#others.get(role_id);
    if (known) return known;
    const role = this.roles.find(({ info }) => info.role_id === role_id) ?? refuse('not there');
    const turn = new Turn(structuredClone(role), this.now, this.roles, this.isInChina);
    this.#others.set(role_id, turn);
    return turn;
  };

  /** All whom the request has touched. */
  get all(): readonly Turn[] {
    return [this, ...this.#others.values()];
  }

  /** Answers the player, once the request is done. */
  readonly send = <K extends keyof Answers>(name: K, record?: Partial<Answers[K]>): void => {
    this.#answers.push(message(name, record));
  };

  /** Takes a price, or refuses the request. */
  readonly pay = (price: readonly Thing[]): void => {
    for (const { kind, id, count } of price) {
      if (count < 0) refuse('not now');
      this.#add(kind, id, -count);
    }
  };

  /** Gives the player things, and answers them as a reward to show. */
  readonly give = (reward: readonly Thing[]): RewardInfo => {
    for (const { kind, id, count } of reward) {
      if (count < 0) refuse('not now');
      if (kind === HEAD) this.#own(id);
      else if (kind === SKILL) this.#train(id, count);
      else this.#add(kind, id, count);
    }
    const given = (kind: number) => reward.filter((thing) => thing.kind === kind);
    return {
      reward_currency: given(CURRENCY).map(({ id, count }) => ({ currency_id: id, currency_count: count })),
      reward_item: given(ITEM).map(({ id, count }) => ({ item_id: id, item_count: count })),
      reward_sub_attributes: given(SKILL).map(({ id, count }) => ({
        sub_attributes_id: id,
        sub_attributes_count: count,
      })),
    };
  };

  /** Refuses the request unless the player meets the conditions of a data row. */
  readonly need = (conditions: Conditions): void => {
    if (!isOpen(this.role, conditions)) refuse('not open yet');
  };

  /** Energy that has come back by now. */
  recover(): void {
    if (recoverEnergy(this.role, this.now)) this.#currencies.add(ENERGY);
  }

  /** What the player is told: new totals of all that has changed, then the answers. */
  get messages(): readonly Message[] {
    const { currencies, items, looks, careers } = this.role;
    const pick = (counts: Counts, ids: Set<number>): Counts =>
      Object.fromEntries([...ids].map((id) => [id, counts[id] ?? 0]));
    const change = {
      currency_list: currencyList(pick(currencies, this.#currencies)),
      ...itemLists(pick(items, this.#items)),
      head_image_list: looks.head_image_list.filter((head) => this.#heads.has(head.head_image_id)),
      profession_info: careers.filter((career) =>
        career.sub_attributes.some((skill) => this.#skills.has(skill.sub_attribute_id)),
      ),
    };
    const totals: Message[] = [];
    if (Object.values(change).some((list) => list.length)) totals.push(message('S2C_ChangePackageInfo', change));
    if (this.#currencies.has(ENERGY)) totals.push(message('S2C_PushEnergyInfo', energyOf(this.role)));
    return [...totals, ...this.#answers];
  }

  /** Adds currencies or items, or takes them. */
  #add(kind: number, id: number, count: number): void {
    const isItem = kind === ITEM;
    if (!isItem && kind !== CURRENCY) refuse('not there');
    row(isItem ? 'ItemCfg' : 'CurrencyCfg', id);
    const counts = isItem ? this.role.items : this.role.currencies;
    const total = (counts[id] ?? 0) + count;
    if (total < 0) refuse('not enough');
    counts[id] = total;
    (isItem ? this.#items : this.#currencies).add(id);
  }

  #own(id: number): void {
    const head_image_id = row('RoleHead', id).id;
    const { head_image_list } = this.role.looks;
    if (head_image_list.some((head) => head.head_image_id === head_image_id)) return;
    head_image_list.push({ head_image_id, expired_time: FOR_GOOD });
    this.#heads.add(head_image_id);
    this.send('S2C_AddeHeadImage', { head_image_id });
  }

  #train(id: number, points: number): void {
    const skills = this.role.careers.flatMap((career) => career.sub_attributes);
    const skill = skills.find(({ sub_attribute_id }) => sub_attribute_id === id) ?? refuse('not there');
    skill.sub_attribute_value += points;
    this.#skills.add(id);
  }
}
