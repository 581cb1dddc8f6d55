import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { ArgsOf, PanelKey } from '../../core/PanelConfig.ts';
import { fill } from '../../core/PanelMethod.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import { anyDue, due } from '../../managers/redpoints/news.ts';
import { checkEnergyFullRedPoint } from '../../managers/redpoints/roleNotices.ts';
import { GOAL } from '../../rules/goals.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { allowsFeature } from '../shared/allows.ts';
import { ActiveEnteranceMethod, type Entry, entriesToShow, Outing, timeToMeal } from './ActiveEnteranceMethod.ts';

/** The task of a meal. Until it is over, touches are locked. */
const MEAL = 'ActiveEnterance_Meal';
const MEAL_TIME = 2000;

/** The activities outside the houses. Opens with the focus that it had on each level. */
export class ActiveEnteranceCtrl extends Panel<'ActiveEnterance'> {
  override onOpen(focus?: readonly number[]): void {
    super.onOpen(focus);
    this.everySecond(() => this.#draw());
    this.#init(focus && (focus[1] ?? 0));
  }

  protected override closed(): void {
    this.#endMeal();
  }

  #init(focus?: number): void {
    this.#draw();
    this.enterAloud(1, focus);
  }

  #draw(): void {
    ActiveEnteranceMethod.initUI(this.panel, entriesToShow());
  }

  protected override readonly answers: Hearing = {
    S2C_EnergyReceiveReward: () => this.#init(),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  /** Opens a panel, and keeps the focus for the return. */
  #open<K extends PanelKey>(key: K, args?: ArgsOf<K>): void {
    game.PanelManager.openPanel(key, args, this, [0, this.curIndex]);
  }

  protected override readonly isTimed = true;

  protected override readonly errands = {
    [GOAL.mapEvents]: ({ data }: FocusItem) => data?.type === Outing.MapEvents,
  };

  protected override readonly levels = [() => ActiveEnteranceMethod.initTypeByA11y(entriesToShow())];

  override readonly news: News = {
    // The entries have words of their own for their news.
    List: {
      eye: ({ type }: Entry) =>
        type === Outing.Meal ? due('meal') : type === Outing.Bounties && anyDue('bountyOver', 'bounty'),
      ear: false,
    },
  };

  protected override readonly actions: Actions = {
    ClickArea: (entry: Entry) => this.#choose(entry),
  };

  #choose({ type, functionOpenId }: Entry): void {
    if (functionOpenId && !allowsFeature(this, functionOpenId)) return;
    if (type === Outing.Meal) return this.#eat();
    if (type === Outing.Bounties) this.askFor('C2S_GetBountyTask', () => this.#open('BountyOrder', []));
    else if (type === Outing.Ships) this.askFor('C2S_GetShippingOrdersList', (ships) => this.#open('ShipOrder', ships));
    else this.askFor('C2S_getEventInfo', () => this.#open('BigEvent'));
  }

  #eat(): void {
    if (timeToMeal() > 0) return this.refuse(text(Show.mealNotReady), spoken(Say.mealNotReady));
    if (checkEnergyFullRedPoint()) return this.refuse(text(Show.plentyOfEnergy), spoken(Say.plentyOfEnergy));
    this.#showMeal(true);
    this.panel.find('EatingAnimation').play('Idle', false);
    game.SoundManager.playEffectById(Sound.meal);
    game.TimerManager.addTimeout(MEAL, MEAL_TIME, () => {
      this.#endMeal();
      game.SenderService.C2S_EnergyReceiveReward({});
    });
  }

  /** Unlocks the touches, also when the panel closes before the end. */
  #endMeal(): void {
    if (!game.TimerManager.hasTask(MEAL)) return;
    game.TimerManager.removeTask(MEAL);
    this.#showMeal(false);
  }

  #showMeal(visible: boolean): void {
    game.Utilities.lockOperation(visible);
    fill(this.panel, { AnimBg: { visible }, EatingAnimation: { visible } });
  }
}
