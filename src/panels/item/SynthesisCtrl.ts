import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import { priceOf } from '../../managers/items/prices.ts';
import type { Recipe } from '../../managers/items/SynthesisManager.ts';
import { DIRECT } from '../../rules/synthesis.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { allowsPayment } from '../shared/allows.ts';
import { asOwned } from '../shared/thing.ts';
import { productOf, SynthesisMethod } from './SynthesisMethod.ts';

/** Makes things by recipes. */
export class SynthesisCtrl extends Panel<'Synthesis'> {
  protected override readonly help = 2041;
  protected override readonly found = { Button_Recipe: 'Button_List_2' };
  protected override readonly follows = { Button_List_2: 'Bg_2.List_2' };

  #tab = 0;
  /** The last chosen recipe; 0 for none. It stays chosen until the tab changes or the panel closes. */
  #recipe = 0;

  protected override ready(): void {
    const recipes = this.panel.find('Bg_2.List_2');
    recipes.render = (cell, index) => {
      const recipe: Recipe = recipes.array[index].data;
      SynthesisMethod.handleRecipe(cell, recipe, recipe.id === this.#recipe);
    };
    const needs = this.panel.find('Bg_2.NeedItem.List_3');
    needs.render = (cell, index) => SynthesisMethod.handleNeed(cell, needs.array[index].data);
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    const tabs = game.SynthesisManager.getAvailableTabList();
    const [first] = tabs;
    if (!first) return this.back();
    SynthesisMethod.initTabs(this.panel, tabs);
    this.#showTab(tabs.some(({ id }) => id === this.#tab) ? this.#tab : first.id);
    this.enter(this.curLevel);
    this.firstTTS();
  }

  protected override closed(): void {
    this.#tab = this.#recipe = 0;
  }

  protected override readonly levels = [
    () => SynthesisMethod.initTabsByA11y(game.SynthesisManager.getAvailableTabList()),
    () => SynthesisMethod.initRecipesByA11y(this.#recipes),
  ];

  protected override readonly answers: Hearing = {
    // What can still be made moves up to the focus, unless the player has gone on by ear.
    S2C_CombinationRequest: () => {
      if (this.hasGoneOn) return this.openAnew();
      this.#draw();
      this.enter(this.curLevel);
    },
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  get #recipes(): Recipe[] {
    return game.SynthesisManager.getRecipeListByTabId(this.#tab);
  }

  #showTab(id: number): void {
    const tabs = game.SynthesisManager.getAvailableTabList();
    const index = tabs.findIndex((tab) => tab.id === id);
    this.#tab = id;
    SynthesisMethod.lightTab(this.panel.find('List_1'), index);
    this.scrollTitleLabel(this.panel.find('Title'), text(Show.workshopTitle, text(tabs[index]?.tabNameId ?? 0)));
    this.#draw();
  }

  #draw(): void {
    const recipes = this.#recipes;
    // By sight the first recipe shows at once what it takes. By ear a choice makes the thing.
    const first = game.AccessHandler.isAccessibility ? undefined : recipes[0];
    const chosen = recipes.find(({ id }) => id === this.#recipe) ?? first;
    this.#recipe = chosen?.id ?? 0;
    SynthesisMethod.initRecipes(this.panel, recipes);
    SynthesisMethod.initNeeds(this.panel, chosen);
  }

  protected override readonly actions: Actions = {
    Button_List_1: (tab: number) => this.#openTab(tab),
    Button_List_2: (recipe: Recipe) => this.#choose(recipe),
    Button_Recipe: (recipe: Recipe) => this.openOver('Dialog', [5, [productOf(recipe)]]),
    Button_List_3: (thing) => this.openOver('Dialog', [5, [asOwned(thing)]]),
    SynthesisBtn: () => this.#make(this.#recipes.find(({ id }) => id === this.#recipe)),
  };

  #openTab(id: number): void {
    this.#recipe = 0;
    this.#showTab(id);
    game.SoundManager.playEffectById(Sound.tab);
    this.panel.find('Bg_2.List_2').scrollTo(0);
    const place = game.SynthesisManager.getAvailableTabList().findIndex((tab) => tab.id === id);
    this.enter(1, place);
    this.enterAloud(2, 0);
  }

  /** In play by ear the entry has said all about the recipe, so it is made at once. */
  #choose(recipe: Recipe): void {
    this.#recipe = recipe.id;
    this.#draw();
    if (game.AccessHandler.isAccessibility) this.#make(recipe);
  }

  #make(recipe?: Recipe): void {
    if (!recipe) return;
    const { SynthesisManager, ItemManager, SenderService } = game;
    if (!SynthesisManager.checkSynthesisLimit(recipe))
      return this.refuse(text(Show.cantMakeMore), spoken(Say.cantMakeMore));
    if (recipe.combinationType === DIRECT) {
      if (allowsPayment(this, priceOf(recipe), ItemManager.getGainListTTSByItemList, () => text(Show.materialsMissing)))
        SenderService.C2S_CombinationRequest({ combination_tab_cfg_id: recipe.tabId, combination_cfg_id: recipe.id });
    } else if (SynthesisManager.canSynthesis(recipe)) this.openOver('FurnaceSynthesis', [recipe]);
    else this.refuse(text(Show.materialsMissing), spoken(Say.somethingMissing));
  }
}
