import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { nameFor, spoken, text } from '../../core/words.ts';
import type { List, Node } from '../../engine/index.ts';
import { ownedAmount } from '../../managers/items/itemLists.ts';
import type { Material, Product, Recipe } from '../../managers/items/SynthesisManager.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { amounts, type Furnace, FurnaceSynthesisMethod, missingIn, readyWords } from './FurnaceSynthesisMethod.ts';
import { isSame, type Load, putIn } from './furnace.ts';
import { recipeName } from './SynthesisMethod.ts';

/** Makes things from chosen materials. The result is random. */
export class FurnaceSynthesisCtrl extends Panel<'FurnaceSynthesis'> {
  protected override readonly found = { RepeatTTS: 'ProbButton' };
  protected override readonly follows = { Button_List_1: 'Main.NeedItem.List_1', Button_List_2: 'Main.List_2' };

  #recipe?: Recipe;
  #load: Load = [];

  protected override ready(): void {
    const draw = (path: string, handle: (cell: Node, record: never) => void) => {
      const list = this.panel.find(path) as List;
      list.render = (cell, index) => handle(cell, list.array[index].data as never);
    };
    draw('Main.NeedItem.List_1', FurnaceSynthesisMethod.handleSlot);
    draw('Main.NeedItem.Prob.List_3', FurnaceSynthesisMethod.handleProduct);
    draw('Main.List_2', FurnaceSynthesisMethod.handleThing);
  }

  /** After the return from a thing's details, all is as it was. */
  override onOpen(openArgs?: readonly [Recipe]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) {
      [this.#recipe] = openArgs;
      this.#load = [];
      this.panel.find('Main.List_2').scrollTo(0);
    }
    if (!this.#recipe) {
      console.error('FurnaceSynthesis has no recipe');
      return this.back();
    }
    this.scrollTitleLabel(this.panel.find('Title'), recipeName(this.#recipe));
    this.#show(this.curIndex);
    this.firstTTS();
  }

  get #furnace(): Furnace {
    return { recipe: this.#recipe as Recipe, load: this.#load };
  }

  /** The materials stay in the furnace, as far as the player has more of them. */
  #show(focus: number): void {
    this.#load = this.#load.flatMap((material) => {
      const count = Math.min(material.count, ownedAmount(material.type, material.id));
      return count > 0 ? { ...material, count } : [];
    });
    FurnaceSynthesisMethod.initUI(this.panel, this.#furnace);
    this.curButtonList = FurnaceSynthesisMethod.initListByA11y(this.#furnace);
    this.curIndex = focus;
  }

  protected override readonly answers: Hearing = {
    S2C_CombinationRequest: () => this.#show(0),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  protected override readonly actions: Actions = {
    Button_List_1: (material?: Material) => (material ? this.#takeOut(material) : this.speakCurTTS()),
    Button_List_2: (thing: RewardEntry) => this.#putIn(thing),
    Button_List_3: ({ count = 0, ...product }: Product) => this.openOver('Dialog', [5, [{ ...product, count }]]),
    SynthesisBtn: () => this.#make(),
  };

  #putIn(thing: RewardEntry): void {
    const result = putIn(this.#load, thing, this.#furnace.recipe);
    if (result === 'none left') return this.refuse(text(Show.materialsMissing), spoken(Say.somethingMissing));
    if (result === 'full') return this.refuse(text(Show.furnaceFull), spoken(Say.furnaceFull));
    this.#load = result.load;
    this.#show(0);
    this.panel.find('Main.NeedItem.List_1').scrollTo(this.#load.findIndex((one) => isSame(one, thing)));
    this.selectButton(
      this.curButtonList.findIndex(({ gameObj, data }) => gameObj.name === 'Button_List_2' && isSame(data, thing)),
    );
    const missing = missingIn(this.#furnace);
    const news = [
      spoken(Say.putIn, result.added, nameFor(result.added, thing.table)),
      spoken(Say.inFurnaceNow, amounts(this.#load)),
      missing ? spoken(Say.moreNeeded, missing) : readyWords(this.#furnace),
      spoken(Say.swipeForOtherMaterials),
    ];
    game.TTSManager.TTSSpeak(news.join(','));
  }

  #takeOut(material: Material): void {
    const place = this.#load.findIndex((one) => isSame(one, material));
    this.#load = this.#load.filter((one) => !isSame(one, material));
    this.#show(Math.max(0, Math.min(place, this.#load.length - 1)));
    game.TTSManager.TTSSpeak(spoken(Say.takenOut, amounts([material])));
  }

  #make(): void {
    const { id, tabId } = this.#furnace.recipe;
    if (!game.SynthesisManager.checkSynthesisLimit(this.#furnace.recipe))
      return this.refuse(text(Show.cantMakeMore), spoken(Say.cantMakeMore));
    const missing = missingIn(this.#furnace);
    if (missing) return this.refuse(text(Show.putInMore, missing), spoken(Say.putInMore, missing));
    game.SenderService.C2S_CombinationRequest({
      combination_tab_cfg_id: tabId,
      combination_cfg_id: id,
      materials_info: [...this.#load],
    });
  }
}
