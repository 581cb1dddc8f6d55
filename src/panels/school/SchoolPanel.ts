import { game } from '../../core/game.ts';
import type { DotOptions } from '../../core/News.ts';
import { Say } from '../../core/named.gen.ts';
import type { ArgsOf, PanelKey } from '../../core/PanelConfig.ts';
import { fill } from '../../core/PanelMethod.ts';
import { type Sweep, SwipeDetector } from '../../core/SwipeDetector.ts';
import { type FocusItem, MOVING } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { AttributeInfo, CareerInfo } from '../../managers/careers/CareerManager.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { S2C_ProfessionUpLevel } from '../../net/proto.gen.ts';
import { GOAL } from '../../rules/goals.ts';
import { type News, recordOf } from '../Panel.ts';
import { at } from '../shared/Errand.ts';
import { GuidedPanel } from '../shared/GuidedPanel.ts';
import { Interlude } from '../shared/Interlude.ts';

import { Carousel } from './Carousel.ts';
import { drawFirstMakers, firstMakerEntries } from './firstMakers.ts';
import { Lesson, nextLesson } from './Lesson.ts';
import { drawLevelUp, endOutcome, levelUpEntries, outcomeEntry } from './levelUp.ts';
import { Research } from './Research.ts';
import { drawDetails } from './recipeDetails.ts';
import { known, playCraftMusic, playTownMusic, type Recipe, recipeRow } from './recipes.ts';
import { type Box, type Dialog, drawStudy, SchoolMethod, studyEntries } from './SchoolMethod.ts';

/** The career, the focus on each level of the last visit, and the wanted recipe or the list of first makers. */
export type SchoolArgs = readonly [career: number, focus?: readonly number[], wanted?: number | 'First'];

/** An animation of the mascot, with its length in milliseconds. */
type Act = { figure: number; animation: string; size: number; rate: number; time: number };

const NEXT_LESSON = 'SchoolCtrl_StudyBtn_Time';

/** On the edge of a button, clear of its words. */
const onEdge: DotOptions = { layout: { right: -8, top: -14 } };

/** The screen and the spoken lists of the school. `SchoolCtrl` adds the actions. */
export abstract class SchoolPanel extends GuidedPanel<'School'> {
  protected override readonly help = 1031;
  protected override readonly found = {
    info1Button: 'CareerList_Button',
    info2Button: 'FormulaBtn',
    info3Button: 'RightPageBtn',
    info4Button: 'LeftPageBtn',
    info5Button: 'ExeBtn1',
    info99Button: 'ExeBtn',
    info6Button: 'UpgradeBtn',
    info8Button: 'OpenUpgradeBtn',
    RewardBtn: 'UpgradeRewardTTS',
    PerBtn: 'UpgradePerTTS',
    LeftBtn: 'CareerList_Button',
    RightBtn: 'CareerList_Button',
    RecipeBtn: 'FormulaBtn',
    Lock: 'Button_List_1',
  };
  protected override readonly foundIn = {
    UpgradeResult: 'ConfirmBtn',
    Condition: 'RepeatBtn',
    List_7: 'Button_List_7',
    Uses: 'FormulaBtn',
  };

  protected override readonly follows = { Button_List_4: 'Study.Bg.List_4', Button_List_1: 'Study.Bg.List_4' };

  #career = 0;
  #depth?: number;
  protected box?: Box;
  protected dialog?: Dialog;
  /** The result of the last try to reach a level. */
  protected outcome?: S2C_ProfessionUpLevel;
  /** After the return from the present panel over the school, the same recipe is chosen. */
  #keepsRecipe = false;
  /** The music goes on in a panel of the same craft. */
  protected keepsMusic = false;
  protected readonly carousel = new Carousel(this);
  protected override readonly isTimed = true;
  protected override readonly errands = {
    [GOAL.studies]: at('StudyBtn'),
    [GOAL.recipes]: at('ExeBtn'),
    [GOAL.games]: at('PlayBtn'),
    // Without the points for it, the way up begins with lessons.
    [GOAL.craftLevel]: (entry: FocusItem) =>
      at(due('careerLevel', this.#career) ? 'OpenUpgradeBtn' : 'StudyBtn', 'UpgradeBtn')(entry),
  };
  readonly #interlude = new Interlude('SchoolCtrl_Mascot');
  protected readonly research = new Research(this);

  get career(): CareerInfo {
    return game.CareerManager.getCareerById(this.#career) as CareerInfo;
  }

  protected get recipe(): Recipe {
    return recipeRow(this.carousel.recipe);
  }

  protected override ready(): void {
    const cover = this.panel.find('Main.Detail.CoverBox');
    new SwipeDetector(cover);
    cover.on('sweep', (way: Sweep) => this.sweep(way));
  }

  protected abstract sweep(way: Sweep): void;

  override rehearse(): void {
    this.visit(game.CareerManager.getCareerList()[0]?.id ?? 0);
    game.TimerManager.removeTask(NEXT_LESSON);
  }

  /** After a panel over the school has closed, everything is open as before. */
  override onOpen(openArgs?: SchoolArgs): void {
    super.onOpen(openArgs);
    const [career, focus, wanted] = openArgs ?? [];
    playCraftMusic();
    const [first] = game.CareerManager.getCareerList();
    this.visit(career ?? (this.#career || (first?.id ?? 0)), this.#keepsRecipe ? this.carousel.recipe : wanted);
    this.#keepsRecipe = false;
    if (this.curLevel === 1) this.enter(1, this.#place);
    // If a recipe was already chosen, the panel opens there.
    this.enter(focus || typeof wanted === 'number' ? 2 : this.curLevel, focus?.[2]);
    if (this.box === 'First') this.firstTTS(undefined, ...MOVING);
    else if (this.box !== 'Study' || !game.RookieManager.isRookie()) this.speakCurTTS();
    game.Utilities.checkGameIntro(this, this.help);
    game.RookieManager.onInit(this);
  }

  /** After the reward for a recipe that was learned, the next one follows. */
  override openOver<K extends PanelKey>(key: K, openArgs?: ArgsOf<K>, parentArgs?: unknown): void {
    this.#keepsRecipe = key !== 'RewardDialog' || !known(this.carousel.recipe);
    super.openOver(key, openArgs, parentArgs);
  }

  protected override closed(): void {
    if (!this.keepsMusic) playTownMusic();
    this.keepsMusic = this.#keepsRecipe = false;
    this.research.end();
    this.#interlude.end();
    this.carousel.rest();
    endOutcome(this.panel);
    this.box = this.dialog = undefined;
  }

  // ---- what is seen ----

  /** Shows a craft with the wanted recipe, or else with the first unknown one. */
  protected visit(career: number, wanted?: unknown): void {
    this.#career = career;
    const recipes = game.CareerManager.getCareerRecipeList(this.career);
    const next = recipes.find((id) => id === wanted) ?? recipes.find((id) => !known(id)) ?? recipes.at(-1);
    this.carousel.draw(recipes, recipes.indexOf(next ?? 0));
    fill(this.panel, { Dialog: { visible: false } });
    this.draw();
  }

  /** Draws the school with all that is open over it. */
  protected draw(): void {
    const { career, panel } = this;
    if (this.dialog !== 'UpgradeResult') endOutcome(panel);
    SchoolMethod.initMainUI(panel, career);
    this.drawRecipe();
    this.#countLesson();
    if (this.box === 'Study') drawStudy(this, career);
    if (this.box === 'First') drawFirstMakers(panel, career.id);
    if (this.dialog === 'Upgrade') drawLevelUp(panel, career);
    SchoolMethod.switchLayer(panel, this.box, this.dialog);
  }

  protected drawRecipe(): void {
    const { career, recipe, panel } = this;
    drawDetails(panel, career, recipe);
  }

  /** Shows the time until the next lesson ends, and then that of the one after it. */
  #countLesson(): void {
    const button = this.panel.find('Main.Function.StudyBtn');
    const timer = this.own(NEXT_LESSON);
    const lesson = nextLesson(this.career);
    fill(button, { Time: { visible: !!lesson } });
    if (!lesson) return;
    const show = (left: number) => fill(button, { 'Time.Label': game.StringUtil.getTimeText(left) });
    game.TimerManager.addCountdown(timer, lesson.left, show, () => {
      this.showNews();
      this.#countLesson();
    });
  }

  /** Draws the present state. The focus and the chosen recipe stay. */
  refresh(): void {
    this.carousel.draw(game.CareerManager.getCareerRecipeList(this.career), this.carousel.place);
    this.draw();
    this.enter(this.curLevel);
  }

  protected override openAnew(): void {
    this.refresh();
  }

  /** Shows a box over the recipes, or none, and moves the focus there. */
  open(box?: Box, dialog?: Dialog): void {
    this.box = box;
    this.dialog = dialog;
    this.draw();
    const level = 2 + Number(!!box) + Number(!!dialog);
    this.enter(level, level > 2 ? 0 : undefined);
  }

  openAloud(box?: Box, dialog?: Dialog): void {
    this.open(box, dialog);
    this.speakCurTTS();
  }

  /** The mascot cheers or consoles the player. `figure` is a row of "ResourceSpine". */
  playMascot({ figure, animation, size, rate, time }: Act, done: () => void): void {
    const { url = '' } = game.JsonTool.getExcelData('ResourceSpine', figure) ?? {};
    this.#interlude.play(time, () => fill(this.panel, { Monkey: { visible: false, source: '' } }), done);
    fill(this.panel, { Bg: { zOrder: 39 }, Monkey: { zOrder: 40, scale: { x: size, y: size }, rate } });
    game.AnimationManager.replaceSpine(url, this.panel.find('Monkey'), animation);
  }

  override readonly news: News = {
    'Main.Function.StudyBtn': {
      eye: () => due('studyOver', this.career) || due('study', this.career) || due('careerLevel', this.#career),
      look: onEdge,
    },
    'Main.Function.PlayBtn': { eye: () => due('skillGame', this.career) && Say.skillGameReady, look: onEdge },
    'Main.Function.FirstBtn': { eye: () => due('firstMaker', [this.#career]) && Say.rewardToCollect, look: onEdge },
    'Main.Detail.Need.Box_3.ExeBtn': {
      eye: () => due('recipe', this.carousel.recipe),
      look: onEdge,
    },
    'Study.Bg.OpenUpgradeBtn': () => due('careerLevel', this.#career),
    CareerList_Button: { ear: ({ id }: CareerInfo) => due('firstMaker', [id]) && Say.rewardToCollect },
    // The entries say in their own words that a first maker can be congratulated.
    List_7: { eye: ({ id, professionId }: Recipe) => due('firstMaker', [professionId, id]), ear: false },
  };

  override get isSteady(): boolean {
    return this.research.isOpen || this.#interlude.isPlaying;
  }

  protected override readonly levels = [
    () => SchoolMethod.initCareerListByA11y(),
    () => SchoolMethod.initMainUIByA11y(this.career, this.recipe),
    () => this.#boxEntries(),
    () => this.#dialogEntries(),
  ];

  #boxEntries(): FocusItem[] {
    if (this.box === 'Study') return studyEntries(this.career);
    if (this.box === 'First') return firstMakerEntries(this.career.id);
    if (this.box) return this.research.entries(this.box);
    return this.dialog ? this.#dialogEntries() : [];
  }

  #dialogEntries(): FocusItem[] {
    if (this.dialog === 'Upgrade') return levelUpEntries(this.career);
    return this.outcome ? [outcomeEntry(this.career, this.outcome)] : [];
  }

  /** The place of the craft in the list. The last changed one is the last there. */
  get #place(): number {
    return game.CareerManager.getCareerList().findIndex(({ id }) => id === this.#career);
  }

  /** Deeper levels keep their focus, too. */
  override enter(level: number, focus?: number): void {
    if (this.curLevel > 1) this.indexList[1] = this.#place;
    const last = [...this.indexList];
    last[this.curLevel] = this.curIndex;
    super.enter(level, focus);
    this.#depth = undefined;
    for (let deeper = level + 1; deeper < last.length; deeper++) this.indexList[deeper] = last[deeper] ?? 0;
  }

  protected lesson(id: number): Lesson {
    return new Lesson(this.career, game.CareerManager.getCareerAttrById(this.#career, id) as AttributeInfo);
  }

  // ---- gestures of play by ear ----

  /** The finger may find an entry of another level, but the way back stays the same. */
  override oneTouchEvent(node: Node): void {
    const { depth } = this;
    super.oneTouchEvent(node);
    this.#depth = depth;
  }

  /** The arrows lead to the other craft. */
  override focusFound(node: Node, name = node.name): void {
    if (name !== 'CareerList_Button') return super.focusFound(node, name);
    this.selectButton(this.#place);
    if (node.name !== 'info1Button') this.switchButton(1, false);
    this.pointOut(node);
  }

  /** The level from which the way back leads. */
  protected get depth(): number {
    return this.#depth ?? this.curLevel;
  }

  protected override entryAt(node: Node): string {
    // The portrait in a row and its button share one entry.
    if (node.name === 'Button_List_1' && recordOf(node)) return 'Button_List_4';
    return super.entryAt(node);
  }
}
