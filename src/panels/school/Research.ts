import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill } from '../../core/PanelMethod.ts';
import { accented, entry, type FocusItem, inSentences, nameOf, spoken, text } from '../../core/words.ts';
import type { ConsumeEntry } from '../../managers/items/itemLists.ts';
import { entriesOf, priceOf } from '../../managers/items/prices.ts';
import type { S2C_PushReward, S2C_UnlockRecipe } from '../../net/proto.gen.ts';
import { CRAFT } from '../../rules/careers.ts';
import { CONDITION } from '../../rules/conditions.ts';
import { ENERGY } from '../../rules/things.ts';
import { allowsRoomFor } from '../shared/allows.ts';
import { Cost } from '../shared/costArgs.ts';
import { CraftWork, craftOf } from './CraftWork.ts';
import { endPicture, pictureEntry, showPicture } from './recipePicture.ts';
import { known, productOf, type Recipe } from './recipes.ts';
import type { Box } from './SchoolMethod.ts';
import type { SchoolPanel } from './SchoolPanel.ts';

/** Conditions that ask for points of the craft. */
const points: readonly number[] = [CONDITION.craftPoints, CONDITION.skillPoints];

/** Currencies whose lack has words of its own: energy, and those of the crafts. */
const named = [ENERGY, 111, 112];

/** The research of a recipe: a try, the player's handiwork, and the picture of the result. */
export class Research {
  #recipe?: Recipe;
  /** True from the try until the player has seen its result. Rewards wait for that. */
  #isOpen = false;
  /** The server hasn't answered yet. */
  #isAsked = false;
  #reward?: { readonly data: S2C_PushReward };
  /** The part of the price that the last try returned. */
  #returned: readonly RewardEntry[] = [];
  /** The player is the first one to make this product. */
  #isFirst = false;
  readonly #work: CraftWork;

  constructor(private readonly ctrl: SchoolPanel) {
    this.#work = new CraftWork(ctrl);
  }

  // ---- the try ----

  try(recipe: Recipe): void {
    const { ctrl } = this;
    ctrl.removeAccessibilityBorder();
    const unmet = game.RoleManager.checkCondition(recipe);
    if (unmet && unmet !== true && points.includes(unmet.type))
      return ctrl.refuse(unmet.text, inSentences([unmet.tts, spoken(Say.swipeToLessons)]));
    if (unmet || known(recipe.id) || !allowsRoomFor(ctrl, { table: productOf(recipe) })) return;
    // Only one try at a time, so that nothing is paid twice.
    if (this.#isAsked || this.#work.isPlaying) return ctrl.refuse('');
    game.TTSManager.TTSSpeak(' ');
    const missing = game.ItemManager.checkConsumeItem(priceOf(recipe));
    if (missing.length) return this.#lack(recipe, missing);
    this.#recipe = recipe;
    this.#isOpen = this.#isAsked = game.WebSocketManager.isConnected;
    game.SenderService.C2S_UnlockRecipe({ recipe_id: recipe.id });
  }

  #lack(recipe: Recipe, missing: readonly ConsumeEntry[]): void {
    const price = entriesOf(recipe);
    const thing = missing.findLast(({ id }) => named.includes(id));
    const words = thing && text(Show.notEnoughOf, nameOf(thing.table));
    this.ctrl.clickAudio = Sound.refused;
    game.TipsManager.showTip(words ?? text(Show.researchNeedsMore));
    game.TTSManager.lockTTS(words ?? spoken(Say.researchNeedsMore), () =>
      this.ctrl.openOver('CostDialog', [price, Cost.Energy]),
    );
  }

  /** Called when the server has refused a request, or its answer was lost with the connection. */
  giveUp(): void {
    if (!this.#isAsked) return;
    this.close();
    const reward = this.takeReward();
    if (reward) game.Utilities.showRewardInfo(reward, this.ctrl);
  }

  // ---- the outcome ----

  answer({ success, global_first, reward_info }: S2C_UnlockRecipe): void {
    const recipe = this.#recipe;
    this.#isAsked = false;
    this.ctrl.refresh();
    if (!recipe) return;
    const isSugar = recipe.professionId === CRAFT.sugar;
    this.#isOpen = true;
    this.#isFirst = global_first > 0 && global_first === recipe.id;
    this.#returned = reward_info ? game.ItemManager.getListByRewardInfo(reward_info) : [];
    game.SoundManager.playEffectById(success ? Sound.researchWorked : Sound.researchFailed);
    const animation = `${isSugar ? 'NH' : 'NR'}${success ? 'success' : 'failure'}`;
    this.ctrl.playMascot({ figure: 20023, animation, size: 1.2, rate: 0.8, time: 2000 }, () => {
      game.SoundManager.playEffectById(isSugar ? Sound.sugarResearch : Sound.doughResearch);
      if (success) this.#make(recipe);
      else this.#console();
    });
  }

  #make(recipe: Recipe): void {
    this.ctrl.open(craftOf(recipe.professionId).box);
    this.#work.start(recipe, () => {
      showPicture(this.ctrl.panel, recipe, this.#isFirst);
      this.ctrl.openAloud('Picture');
      this.ctrl.repeatTTS();
      game.RookieManager.onClick(this.ctrl, 'School_Recipe_Game');
    });
  }

  #console(): void {
    if (!this.#returned.length) {
      this.close();
      if (this.ctrl.hasGoneOn) this.ctrl.refresh();
      else this.ctrl.open();
      game.TipsManager.showTip(Show.researchFailed);
      return game.TTSManager.publicTTS(Say.researchFailed);
    }
    fill(this.ctrl.panel, {
      'Result.Bottom.List_Rew': this.#returned.map(({ table, count, itemRes }) => ({
        Icon: itemRes?.icon ?? '',
        Label: nameOf(table) + accented(` ×${count}`),
      })),
    });
    this.ctrl.openAloud('Result');
  }

  entries(box: Box): FocusItem[] {
    const recipe = this.#recipe;
    if (!recipe) return [];
    if (box === 'Picture') return [pictureEntry(recipe, this.#isFirst)];
    if (box !== 'Result') return [entry('PlayGameBtn', spoken(craftOf(recipe.professionId).hint))];
    const things = game.ItemManager.getListTTSByItemList(this.#returned);
    return [entry('CloseBtn', spoken(Say.thingsComeBack), things, spoken(Say.tapPastFailure))];
  }

  // ---- rewards ----

  /** Keeps a reward until the player has seen the result. Returns whether it waits; what has a number comes by itself. */
  hold(reward: { readonly data: S2C_PushReward }): boolean {
    if (this.#isOpen && !reward.data.note) this.#reward = reward;
    return this.#isOpen;
  }

  takeReward(): { readonly data: S2C_PushReward } | undefined {
    const reward = this.#reward;
    this.#reward = undefined;
    return reward;
  }

  /** A try is under way, or its result shows. */
  get isOpen(): boolean {
    return this.#isOpen;
  }

  /** Closes the picture of the result. */
  close(): void {
    this.#isOpen = this.#isAsked = false;
    endPicture(this.ctrl.panel);
  }

  end(): void {
    this.close();
    this.#isFirst = false;
    this.#work.end();
  }
}
