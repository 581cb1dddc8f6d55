import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { ConsecutivePackInfo as Pack } from '../../managers/shops/RechargeManager.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';

import { ConsecutiveRechargeMethod, DayState, type PackDay, packsOf, priceTag } from './ConsecutiveRechargeMethod.ts';

/** The reasons why a day's gift can't be collected. */
const reasons = {
  [DayState.Later]: Say.notDueYet,
  [DayState.Taken]: Say.collected,
  [DayState.NotBought]: Say.buyPackFirst,
} as const;

/** Packs that bring something at once, and on each of the next three days. */
export class ConsecutiveRechargeCtrl extends Panel<'ConsecutiveRecharge'> {
  #activity = 0;
  /** The place of the shown pack. */
  #selected = 0;

  get #pack(): Pack | undefined {
    return packsOf(this.#activity)[this.#selected];
  }

  protected override readonly levels = [
    () => ConsecutiveRechargeMethod.initMainByA11y(this.#activity),
    () => ConsecutiveRechargeMethod.initPacksByA11y(this.#activity),
    () => (this.#pack ? ConsecutiveRechargeMethod.initPackByA11y(this.#pack) : []),
    () => (this.#pack ? ConsecutiveRechargeMethod.initDaysByA11y(this.#pack) : []),
  ];

  /** `isFirst` shows the first pack. Without arguments the panel is as it was. */
  override onOpen(openArgs?: readonly [activity: number, isFirst: boolean]): void {
    super.onOpen(openArgs);
    const [activity, isFirst] = openArgs ?? [];
    this.#activity = activity ?? this.#activity;
    if (isFirst) this.#selected = 0;
    this.#draw();
  }

  protected override closed(): void {
    ConsecutiveRechargeMethod.clearLights(this.panel);
  }

  /** Draws the present state. The focus stays where it is. */
  #draw(level = this.curLevel): void {
    ConsecutiveRechargeMethod.initPacks(this.panel, this.#activity, this.#selected);
    if (this.#pack) ConsecutiveRechargeMethod.initPack(this.panel, this.#pack);
    this.enterAloud(level);
  }

  protected override readonly answers: Hearing = {
    S2C_GetContinuousTopUp: () => this.openAnew(),
    S2C_GetContinuousReward: () => this.#draw(),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  override readonly news: News = {
    Bagbtn: {
      ear: ({ id }: Pack) =>
        game.RechargeManager.isHaveConsecutiveRechargeRewardByPack(this.#activity, id) && Say.rewardToCollect,
    },
  };

  protected override readonly actions: Actions = {
    BuyAllBtn: () => this.#order(game.RechargeManager.getConsecutiveRechargeBuyAll(this.#activity)),
    GetAllBtn: () => this.#collectAll(),
    PacksBtn: () => this.enterAloud(2),
    Bagbtn: (pack: Pack) => {
      this.#selected = packsOf(this.#activity).findIndex(({ id }) => id === pack.id);
      this.#draw(3);
    },
    BuyOneBtn: () => this.#pack && this.#buy(this.#pack),
    RewardBtn4A11y: () => this.#pack && game.TTSManager.TTSSpeak(ConsecutiveRechargeMethod.contents(this.#pack)),
    DaysBtn: () => this.enterAloud(4),
    GoodBtn: this.showThing,
    ExBtn: (day: PackDay) => this.#collect(day),
  };

  #order({ tpl }: Pack): void {
    if (tpl) game.RechargeManager.createRechargeOrderUnify(tpl.rechargeCfgId);
  }

  /** For the first pack there is a question, because all packs together cost less. */
  #buy(pack: Pack): void {
    if (pack.buy) return this.refuse(text(Show.packBought), spoken(Say.packBought));
    if (game.RechargeManager.isHaveConsecutiveRechargePack(this.#activity)) return this.#order(pack);
    const all = game.RechargeManager.getConsecutiveRechargeBuyAll(this.#activity);
    const question = [text(Show.buyTitle), text(Show.confirmBuyOnePack, priceTag(pack), priceTag(all))] as const;
    this.openOver('Dialog', [1, question, () => this.#order(pack), undefined, true]);
  }

  #collect({ pack, day, state, gift }: PackDay): void {
    if (state === DayState.Waits)
      return game.SenderService.C2S_GetContinuousReward({ id: pack.activeId, oneShoot: 1, shortId: pack.id, day });
    if (game.AccessHandler.isAccessibility) return this.refuse('', spoken(reasons[state]));
    this.showThing(gift);
  }

  #collectAll(): void {
    const id = this.#activity;
    if (!game.RechargeManager.isHaveConsecutiveRechargeReward(id)) return this.refuse('', spoken(Say.noGiftDue));
    game.SenderService.C2S_GetContinuousReward({ id, oneShoot: 0 });
  }

  override oneTouchEvent(node: Node): void {
    if (node.name !== 'NoticeBtn4A11y') return super.oneTouchEvent(node);
    game.TTSManager.publicTTS(Say.packsHelpThreeDays);
    this.addAccessibilityBorder(node);
  }
}
