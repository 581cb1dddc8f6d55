import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { buildingName, type FocusItem, spoken, text } from '../../core/words.ts';
import { isWithin, Node, stage, type Touch } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import { careerName } from '../../managers/role/conditionTexts.ts';
import type { BuildingType } from '../../managers/town/buildingType.ts';
import { hasCareerFor, priceOfLevel } from '../../managers/town/catalogue.ts';
import type { BuildingInfoMessage } from '../../net/proto.gen.ts';
import { CONDITION } from '../../rules/conditions.ts';
import { GOAL } from '../../rules/goals.ts';
import { ways } from '../main/finding.ts';
import type { MainUICtrl } from '../main/MainUICtrl.ts';
import type { Actions, Hearing, News } from '../Panel.ts';
import { allows, allowsPayment } from '../shared/allows.ts';
import { GuidedPanel } from '../shared/GuidedPanel.ts';
import { CreateBuildingMethod, tabs, townScore } from './CreateBuildingMethod.ts';
import { Placing } from './Placing.ts';

/** The kind of building for which a main task asks, and before it its type. */
const leadsTo = ({ gameObj, data }: FocusItem, { param2 }: Tables['MainTaskCfg']): boolean =>
  gameObj.name === 'Button_List_1'
    ? data === game.JsonTool.getExcelData('Building', param2)?.type
    : (data as BuildingType | undefined)?.id === param2;

/** If one of these conditions isn't met, it is said before all others. */
const levels = [CONDITION.level, CONDITION.craftLevel];

/** Whether the player may build something; the price isn't checked. If not, they are told what is missing. */
function mayBuild(ctrl: PanelControl, kind: BuildingType): boolean {
  if (!hasCareerFor(kind)) {
    const career = careerName(kind.careerId[0] ?? 0);
    ctrl.refuse(text(Show.needsCraft, career), spoken(Say.needsCraft, career));
    return false;
  }
  const { checkCondition } = game.RoleManager;
  const unmet = levels.map((type) => checkCondition(kind, { type })).find(Boolean) ?? checkCondition(kind);
  if (!allows(ctrl, unmet)) return false;
  if (game.SceneManager.checkPreBuilding(kind.id)) return true;
  // Another building is needed first. Buildings of other crafts aren't named.
  const before = kind.prePositionBuilding.find((id) => {
    const row = game.JsonTool.getExcelData('Building', id);
    return row && hasCareerFor(row);
  });
  if (before) ctrl.refuse(text(Show.buildFirst, buildingName(before)), spoken(Say.buildFirst, buildingName(before)));
  return false;
}

/** The catalogue of buildings. */
export class CreateBuildingCtrl extends GuidedPanel<'CreateBuilding'> {
  protected override readonly help = 2034;
  protected override readonly foundIn = { BuildingInfo: 'CreateButton' };
  #tab = 0;
  /** The type of building whose details show; 0 for none. */
  #chosen = 0;
  readonly #placing = new Placing(this);
  protected override readonly errands = { [GOAL.buildingLevel]: leadsTo, [GOAL.lookAtBuilding]: leadsTo };

  protected override ready(): void {
    this.panel.find('RightUI.Bg_2.List_2').render = CreateBuildingMethod.nameCell;
  }

  override rehearse(): void {
    CreateBuildingMethod.initUI(this.panel, this.#tab);
    this.#look(0);
  }

  /** After the help, the catalogue is as it was, and after the news of a level a building in hand. */
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    if (this.#placing.isArranging) return;
    this.#openMap(true);
    CreateBuildingMethod.initUI(this.panel, this.#tab);
    PanelMethod.spreadUI(this.panel);
    // The house in view may stand by now.
    this.#look(this.#kind ? this.#chosen : 0);
    this.enter(Math.min(this.curLevel, this.#chosen ? 3 : 2));
    this.sayFirst(spoken(Say.whatShallWeBuild, townScore()));
    game.Utilities.checkGameIntro(this, this.help);
    game.RookieManager.onInit(this);
  }

  override addListener(): void {
    super.addListener();
    stage.on('resize', this.#follow, this);
  }

  #follow(): void {
    PanelMethod.spreadUI(this.panel, !this.#placing.isArranging);
    if (!this.#placing.isArranging) this.#look(this.#chosen);
  }

  /** A new building is in hand. */
  override get isSteady(): boolean {
    return this.#placing.isArranging;
  }

  /** A construction may have begun whose answer was lost. */
  override renew(): void {
    if (!this.isSteady) this.openAnew();
  }

  protected override closed(): void {
    this.#placing.giveUp();
    this.#openMap(false);
    this.#tab = this.#chosen = 0;
  }

  /** The town below the catalogue takes touches. */
  #openMap(isOpen: boolean): void {
    const home = game.BuildingManager.getUtil('Home');
    home?.setUnlockButtonVisible(!isOpen);
    home?.getDragHandler().setAllowDragSubObject(isOpen);
    if (isOpen) game.TouchHandler.addListenerOhter();
    else game.TouchHandler.removeListenerOhter();
  }

  protected override readonly answers: Hearing = {
    S2C_BuildingConstruction: ({ data }) => data.building_info && this.#begin(data.building_info),
    refused: () => this.#placing.refused(),
    S2C_EnterGameResponse: () => this.#placing.giveUp(),
  };

  /** The construction begins. In play by sight the panel closes then. */
  #begin(building: BuildingInfoMessage): void {
    this.#placing.accept(building);
    // By ear the player goes on to the new building, where the ribbon waits.
    if (game.AccessHandler.isAccessibility) {
      (this.parent as MainUICtrl).comeTo(ways.building(building.building_seq_id));
      game.TTSManager.lockTTS(CreateBuildingMethod.begunWords(building.building_id), () => this.back());
    } else if (this.isOpen) this.#look(0);
  }

  // ---- the catalogue ----

  get #catalogue(): BuildingType[] {
    return game.BuildingManager.initBuildingByType(tabs[this.#tab]?.type);
  }

  get #kind(): BuildingType | undefined {
    return this.#catalogue.find(({ id }) => id === this.#chosen);
  }

  /** Draws the buildings that can be built, with the details of one type, or of none for 0. */
  #look(id: number): void {
    this.#chosen = id;
    CreateBuildingMethod.initBuildingList(this.panel, this.#catalogue, id);
    CreateBuildingMethod.initInfoUI(this.panel, this.#kind);
  }

  override readonly news: News = {
    List_1: (type: number) => due('construction', [type]) || due('newBuilding', [type]),
    List_2: ({ id }: BuildingType) => due('construction', [null, id]) || due('newBuilding', [null, id]),
  };

  protected override readonly actions: Actions = {
    Button_List_1: (type: number) => this.#openTab(type),
    Button_List_2: (kind: BuildingType) => this.#choose(kind),
    CreateButton: () => this.#build(),
    ScoreBtn: () => {},
  };

  protected override clicked(target: { name: string }, extra?: Touch | FocusItem): void {
    const node = target instanceof Node ? target : undefined;
    if (node && this.#chosen && !isWithin(node, 'BuildingInfo')) this.#look(0);
    if (node && !isWithin(node, this.panel.name)) this.#placing.useTool(node);
    else super.clicked(target, extra);
  }

  #openTab(type: number): void {
    this.#tab = tabs.findIndex((tab) => tab.type === type);
    CreateBuildingMethod.selectTab(this.panel.find('RightUI.List_1'), this.#tab);
    this.#look(0);
    this.enter(1, this.#tab);
    if (!this.#catalogue.length) return this.refuse('', spoken(Say.nothingToBuild));
    this.enterAloud(2, 0);
  }

  #choose(kind: BuildingType): void {
    // A task asks players to look at a house. They see it, though it can't be built yet.
    if (!this.#tellSeen(kind) && !mayBuild(this, kind)) return;
    this.#look(kind.id);
    this.enter(3, 0);
    this.speakStep();
  }

  #build(): void {
    const kind = this.#kind;
    if (!kind || !mayBuild(this, kind)) return;
    const missing = game.BuildingManager.getCareerCostConsume(kind.id, 1, true);
    if (missing.length) this.refuse(text(Show.notEnoughMaterials), game.ItemManager.getGainListTTSByItemList(missing));
    // By sight nothing is paid until its place is confirmed.
    else if (game.AccessHandler.isAccessibility && !allowsPayment(this, priceOfLevel(kind.id, 1, true))) return;
    else if (this.#placing.begin(kind)) this.#look(0);
  }

  /** A main task may want the player to look at a building. Returns whether it is this one. */
  #tellSeen({ id }: BuildingType): boolean {
    const { MainTaskCfgData: task, currval = 0 } = game.RoleManager.getMainTaskInfo() ?? {};
    const isWanted = task?.taskType === GOAL.lookAtBuilding && task.param2 === id && currval < task.param1;
    if (isWanted) game.SenderService.C2S_ViewBuildingInfo({ building_id: id });
    return isWanted;
  }

  protected override readonly levels = [
    () => CreateBuildingMethod.initTypeListByA11y(),
    () => CreateBuildingMethod.initBuildingListByA11y(this.#catalogue),
    () => (this.#kind ? CreateBuildingMethod.initBuildingInfoByA11y(this.#kind) : []),
  ];

  /** A building that is heard counts as looked at. */
  override speakCurTTS(): void {
    if (this.curLevel < 3 && this.#chosen) this.#look(0);
    if (this.curLevel === 2 && game.AccessHandler.isAccessibility) {
      this.panel.find('RightUI.Bg_2.List_2').scrollTo(this.curIndex);
      this.#tellSeen(this.curButtonList[this.curIndex]?.data);
    }
    super.speakCurTTS();
  }

  override oneTouchEvent(node: Node): void {
    if (game.RookieManager.onTouch(this)) return;
    if (node.name !== 'ScoreBtn') return super.oneTouchEvent(node);
    game.TTSManager.TTSSpeak(spoken(Say.yourBuildingsScore, townScore()));
    this.addAccessibilityBorder(node);
  }
}
