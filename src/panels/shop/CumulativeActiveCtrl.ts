import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import { spoken } from '../../core/words.ts';
import type { ActivityTierInfo } from '../../managers/activities/ActivityManager.ts';
import { due } from '../../managers/redpoints/news.ts';
import { TierState } from '../../rules/tiers.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { sayMeanwhile } from '../shared/waiting.ts';
import { CumulativeActiveMethod, missing } from './CumulativeActiveMethod.ts';
import { money } from './money.ts';

/** Rewards for the sum that a player spends while the activity runs. */
export class CumulativeActiveCtrl extends Panel<'CumulativeActive'> {
  protected override readonly isTimed = true;

  protected override readonly levels = [CumulativeActiveMethod.initTabsByA11y, CumulativeActiveMethod.initTiersByA11y];

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    if (!game.ActivityManager.getChargeInfo4UI().length) return this.back();
    CumulativeActiveMethod.initUI(this.panel);
    this.everySecond(() => CumulativeActiveMethod.drawTime(this.panel));
    this.enterAloud(1);
  }

  protected override readonly answers: Hearing = {
    S2C_Activity_Info: () => CumulativeActiveMethod.initUI(this.panel),
    S2C_Activity_Detail: () => CumulativeActiveMethod.initUI(this.panel),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  override readonly news: News = {
    List_1: { eye: () => due('topUp'), look: { layout: { right: 25, top: 0 } } },
    // The entry says in its own words that the reward waits.
    'List_2.Type1.Button': { eye: ({ type }: ActivityTierInfo) => type === TierState.Ready, ear: false },
  };

  protected override readonly actions: Actions = {
    Button_List_1: () => this.#hearTiers(),
    Button_List_2: (tier: ActivityTierInfo) => this.#collect(tier),
    Button: (tier: ActivityTierInfo) => this.#collect(tier),
    ItemInfoBtn: this.showThing,
  };

  #hearTiers(): void {
    CumulativeActiveMethod.initUI(this.panel);
    this.enter(2, 0);
    if (CumulativeActiveMethod.isOver()) this.clickAudio = Sound.refused;
    game.TTSManager.TTSSpeak(`${CumulativeActiveMethod.summary()},${this.getTTS()}`);
  }

  #collect(tier: ActivityTierInfo): void {
    const { aId: actName, id, tId: idx, type } = tier;
    if (type === TierState.Taken) return this.refuse(spoken(Say.youCollectedIt));
    if (type === TierState.Short) return this.refuse(spoken(Say.youNeedMore, money(missing(tier))));
    game.SenderService.C2S_Activity_GetRewards({ actName, id, idx });
    sayMeanwhile(() => game.TTSManager.publicTTS(Say.rewardIsDue));
  }
}
