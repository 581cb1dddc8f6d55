import { ONLY_READ } from '../../core/FocusList.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Sweep } from '../../core/SwipeDetector.ts';
import { buildingName, MOVING, spoken, text } from '../../core/words.ts';
import type { CareerInfo } from '../../managers/careers/CareerManager.ts';
import { listed } from '../../managers/items/prices.ts';
import type { S2C_ProfessionUpLevel } from '../../net/proto.gen.ts';
import { FEATURE } from '../../rules/features.ts';
import { currency, ENERGY } from '../../rules/things.ts';
import type { Actions, Hearing } from '../Panel.ts';
import { allowsFeature } from '../shared/allows.ts';
import { Cost } from '../shared/costArgs.ts';
import { congratulate, ownedProduct } from './firstMakers.ts';
import { study, tellBegun } from './Lesson.ts';
import { chanceWords, drawOutcome, gainWords, isHighest, mayRise } from './levelUp.ts';
import { explainUse } from './recipeDetails.ts';
import { playCraftMusic, type Recipe, studios } from './recipes.ts';
import { placeToStudy } from './SchoolMethod.ts';
import { type SchoolArgs, SchoolPanel } from './SchoolPanel.ts';

/** The school: studies, levels of the craft, and the research of recipes. */
export class SchoolCtrl extends SchoolPanel {
  override onOpen(openArgs?: SchoolArgs): void {
    super.onOpen(openArgs);
    if (openArgs?.[2] === 'First') this.#askFirstMakers();
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => {
      if (!this.research.hold(event)) game.Utilities.showRewardInfo(event, this);
    },
    S2C_LearnSubAttributes: ({ data }) => {
      const career = game.CareerManager.getCareerById(data.profession_info?.profession ?? 0);
      const isBegun = !!career && tellBegun(this, career);
      this.refresh();
      if (this.hasGoneOn) return;
      // A lesson that is over at once has no words of its own, and its price no longer counts.
      if (isBegun) this.tellAfterwards();
      else this.speakCurTTS();
    },
    S2C_FinishLearnSubAttributes: () => this.#hearNews(),
    S2C_LearnSpeedUp: () => this.#hearNews(),
    S2C_ProfessionUpLevel: ({ data }) => this.#hearOutcome(data),
    S2C_PushMainTaskInfo: () => this.#guideOn(),
    S2C_FinishMainTask: () => this.#guideOn(),
    S2C_UnlockRecipe: ({ data }) => this.research.answer(data),
    S2C_Congratulate: () => this.refresh(),
    refused: () => this.research.giveUp(),
    // After a loss of the connection, all data have come again, and the town's music plays.
    S2C_EnterGameResponse: () => {
      playCraftMusic();
      this.research.giveUp();
      this.refresh();
      this.#guideOn();
    },
  };

  /** The guide counts the lessons for the main task. */
  #guideOn(): void {
    game.RookieManager.onClick(this, 'School_Study');
  }

  #hearNews(): void {
    this.refresh();
    this.speakCurTTS();
  }

  protected override readonly actions: Actions = {
    CareerList_Button: (career: CareerInfo) => this.#enterSchool(career.id),
    LeftBtn: () => this.#turn(-1),
    RightBtn: () => this.#turn(1),
    OpenInventBtn: () => this.#toStudio(),
    PlayBtn: () => {
      if (!allowsFeature(this, FEATURE.skillGames) || !this.career.attrList.length) return;
      // The list knows an unfinished game when it opens, and doesn't begin to speak before it.
      game.SenderService.C2S_FlopGame_Info();
      game.SenderService.C2S_DistractingGame_Info();
      const open = () => this.#openGames();
      this.askFor('C2S_MetronomeGame_Open', open, 'S2C_MetronomeGameInfo', 'S2C_CarveTapGame_Info');
    },
    CloseButton: () => this.#leave(),
    CloseBtn: () => this.#leave(),

    Button_List_1: () => this.speakCurTTS(),
    RecipeBtn: () => {},
    LeftPageBtn: () => this.#leafByEar(1),
    RightPageBtn: () => this.#leafByEar(-1),
    OrderBtn: () => explainUse(this.panel, 0),
    ShipBtn: () => explainUse(this.panel, 1),
    BountyBtn: () => explainUse(this.panel, 2),
    CloseDialogBtn: () => this.panel.find('Dialog').fill({ visible: false }),
    ExeBtn: (recipe: Recipe = this.recipe) => this.research.try(recipe),
    ExeBgBtn: () => this.research.try(this.recipe),
    Button_List_Need: ({ table, havingCount = 0 }: RewardEntry) =>
      this.openOver('Dialog', [5, [{ table, count: havingCount }]]),

    StudyBtn: () => {
      this.open('Study');
      this.panel.find('Study.Bg.List_4').scrollTo(0);
      this.selectButton(placeToStudy(this.career));
      this.speakStep();
    },
    Button_List_4: (id: number) => study(this, this.lesson(id)),
    ButtonAddEngery: () => {
      const energy = game.ItemManager.getListByArray(listed(currency(ENERGY, 1)));
      this.openOver('CostDialog', [energy, Cost.Energy]);
    },

    // It lies over the lessons, or by ear over the recipes, and the way back leads there.
    OpenUpgradeBtn: () => this.openAloud(this.box, 'Upgrade'),
    UpgradeBtn: () => this.#rise(),
    UpgradePerTTS: () => game.TTSManager.TTSSpeak(chanceWords(this.career)),
    UpgradeRewardTTS: () => game.TTSManager.TTSSpeak(gainWords(this.career.id, this.career.level + 1)),
    ConfirmBtn: () => this.openAloud('Study'),

    FirstBtn: () => this.#askFirstMakers(),
    Button_List_7: (recipe: Recipe) => congratulate(this, recipe),
    ItemBtn: (recipe: Recipe) => this.openOver('Dialog', [5, [ownedProduct(recipe)]]),
  };

  // ---- ways ----

  #enterSchool(career: number): void {
    const isBack = this.indexList[2] !== undefined;
    this.visit(career);
    this.enter(2);
    // The first visit begins with the lessons, which most players come for.
    if (!isBack) this.curIndex = this.curButtonList.findIndex(({ gameObj }) => gameObj.name === 'StudyBtn');
    if (game.RookieManager.isRookie()) return this.speakStep();
    // The main task may lead on from there.
    this.getTTS();
    // Quick players go on to the lessons at once. But a recipe takes energy, so it is heard before it is tried.
    if (this.curButtonList[this.curIndex]?.gameObj.name === 'ExeBtn') this.curButton = ONLY_READ;
    game.TTSManager.publicTTS(Say.comeIn);
    this.tellAfterwards();
  }

  /** In play by sight the crafts are side by side. */
  #turn(by: 1 | -1): void {
    const careers = game.CareerManager.getCareerList();
    const place = careers.findIndex(({ id }) => id === this.career.id);
    const next = careers[(place + by + careers.length) % careers.length];
    if (!next || careers.length < 2) return;
    this.forgetAll();
    this.visit(next.id);
    this.enter(1);
  }

  #toStudio(): void {
    const studio = studios[this.career.id] ?? 0;
    const name = buildingName(studio);
    if (!game.SceneManager.getBuildingList().some(({ buildingId }) => buildingId === studio))
      return this.refuse(text(Show.buildStudioFirst, name), spoken(Say.buildStudioFirst, name));
    game.TTSManager.lockTTS(Say.offToStudio, () => {
      this.keepsMusic = true;
      game.PanelManager.openPanel('Invent', [this.career.id], this);
    });
  }

  #openGames(): void {
    const { id } = this.career;
    this.openOver('SelectGame', [id], [id, this.indexList]);
  }

  /** Returns to the recipes. A waiting reward comes first. */
  #leave(): void {
    const reward = this.research.takeReward();
    this.research.close();
    this.open();
    if (reward) {
      this.clickAudio = 0;
      game.Utilities.showRewardInfo(reward, this);
    } else if (!game.RookieManager.isRookie()) this.speakCurTTS();
  }

  protected override back(): void {
    if (this.parent?.name === 'Invent') game.PanelManager.closeAllPanel();
    else super.back();
  }

  /** Leads from the level of the craft to the lessons, from a box to the recipes, and from there to the crafts. */
  override backLastPage(): void {
    this.removeAccessibilityBorder();
    if (this.depth === 1) return this.back();
    game.SoundManager.playEffectById(Sound.back);
    if (this.depth === 3) return this.#leave();
    if (this.dialog) this.#closeDialog();
    else this.enter(1);
    if (!game.RookieManager.isRookie()) this.speakCurTTS();
  }

  // ---- recipes ----

  protected override sweep(way: Sweep): void {
    if (way !== 'left' && way !== 'right') return;
    if (this.#leaf(way === 'left' ? 1 : -1))
      game.SoundManager.playEffectById(way === 'left' ? Sound.nextPage : Sound.previousPage);
  }

  #leaf(by: 1 | -1): boolean {
    const moves = this.carousel.move(by);
    if (moves) this.drawRecipe();
    return moves;
  }

  #leafByEar(by: 1 | -1): void {
    if (!this.#leaf(by)) return by === 1 ? this.speakCurTTS() : undefined;
    this.clickAudio = by === 1 ? Sound.nextPage : Sound.previousPage;
    this.enter(2);
    game.TTSManager.TTSSpeak([spoken(Say.now), this.curButtonList[0]?.TTS].join(','));
  }

  // ---- lessons and levels ----

  #closeDialog(): void {
    this.dialog = undefined;
    this.draw();
    this.enter(3);
  }

  #rise(): void {
    const { career } = this;
    this.#closeDialog();
    if (isHighest(career)) this.refuse(text(Show.atHighestLevel));
    else if (mayRise(career)) game.SenderService.C2S_ProfessionUpLevel({ profession_id: career.id });
    else this.refuse(text(Show.nextLevelNeedsMore), spoken(Say.nextLevelNeedsMore));
  }

  #hearOutcome(outcome: S2C_ProfessionUpLevel): void {
    const animation = outcome.success ? 'Success' : 'Fail';
    game.SoundManager.playEffectById(outcome.success ? Sound.monkeyGlad : Sound.monkeySad);
    this.playMascot({ figure: 20115, animation, size: 2, rate: 1, time: 2500 }, () => {
      this.outcome = outcome;
      this.refresh();
      this.open('Study', 'UpgradeResult');
      drawOutcome(this.panel, this.career, outcome);
      this.speakCurTTS();
    });
  }

  // ---- first makers ----

  #askFirstMakers(): void {
    this.askFor('C2S_GetFirstProductsInfo', () => this.#showFirstMakers());
  }

  #showFirstMakers(): void {
    this.open('First');
    this.firstTTS(undefined, ...MOVING);
  }
}
