import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { buildingName, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { GOAL } from '../../rules/goals.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { refuseTaken } from '../shared/allows.ts';
import { at } from '../shared/Errand.ts';
import { type Gift, giftsOf, storiesOf } from './buildingLevels.ts';
import { openUpgrade, tellRise } from './buildingWays.ts';
import { EntertainmentBuildingMethod, type Topic } from './EntertainmentBuildingMethod.ts';
import { IdleReward } from './IdleReward.ts';

/** The topics that play by ear finds by touching these nodes. */
const topics: Readonly<Record<string, Topic>> = {
  ListBtn4Bind: 'BtnBuildInfo',
  StoryBtn4Bind: 'BtnStory',
};

/** The page of an entertainment building: its rewards, stories and gifts. */
export class EntertainmentBuildingCtrl extends Panel<'EntertainmentBuilding'> {
  protected override readonly isTimed = true;
  protected override readonly errands = { [GOAL.buildingLevel]: at('OpenUpgradeBtn') };
  protected override readonly found = {
    List4Btn4Bind: 'Box_Reward_1',
    OpenUpgradeBtn4Bind: 'OpenUpgradeBtn',
    PrevImg: '',
    NextImg: '',
  };
  protected override readonly foundIn = { RewardBox: 'RewardBtn' };

  /** The id of the building's record. */
  curBuildingId = 0;
  /** The level of the story that shows. */
  curPageLevel = 1;
  /** The topic of the second level of the spoken list. */
  #topic: Topic = 'BtnStory';
  #showsGifts = false;
  readonly #reward = new IdleReward(this, 'Box');

  get #building(): BuildingInfo {
    return game.SceneManager.getBuildingInfoById(this.curBuildingId) as BuildingInfo;
  }

  override onOpen(openArgs?: readonly [building: number]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) this.#begin(openArgs[0]);
    const { buildingId } = this.#building;
    this.scrollTitleLabel(this.panel.find('Box.Title'), buildingName(buildingId));
    this.#refresh();
    if (openArgs?.length) this.enter(1, this.#waiting);
    this.speakCurTTS();
    game.Utilities.checkGameIntro(this, buildingId);
  }

  /** What waits for the player: the idle reward, the gifts for levels (there the next one), or an upgrade. */
  get #waiting(): number {
    if (this.#showsGifts) return this.curButtonList.findIndex(({ data }) => data?.isReady);
    const { haveRankReward } = game.BuildingManager.getHaveRankReward(this.curBuildingId);
    const hasGift = game.SceneManager.hasEntertainmentReward(this.#building);
    const canRise = game.SceneManager.checkLevelUp(this.curBuildingId);
    const name = haveRankReward ? 'RewardBtn' : hasGift ? 'RewardPageBtn' : canRise ? 'OpenUpgradeBtn' : '';
    return this.curButtonList.findIndex(({ gameObj }) => gameObj.name === name);
  }

  override renew(): void {
    this.#reward.renew(() => super.renew());
  }

  /** Begins with the first story that is new to the player. */
  #begin(id: number): void {
    this.curBuildingId = id;
    const { rewardRecord } = this.#building;
    this.curPageLevel = storiesOf(this.#building).find(({ level }) => !rewardRecord.includes(level))?.level ?? 1;
    this.#showsGifts = false;
  }

  /** Draws the present state. The focus stays where it is. */
  #refresh(): void {
    const building = this.#building;
    EntertainmentBuildingMethod.initUI(this.panel, building);
    this.#reward.draw(building);
    this.#drawStory();
    fill(this.panel, { LevelReward: { visible: this.#showsGifts } });
    if (this.#showsGifts) this.#drawGifts();
    this.enter(this.curLevel);
  }

  /** Something was collected: the focus goes to the next thing that waits, unless the player has gone on by ear. */
  #goOn(): void {
    this.#refresh();
    if (!this.hasGoneOn) this.selectButton(this.#waiting);
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
    S2C_BuildingLevelReward: () => this.#goOn(),
    S2C_BuildingAFKReward: () => this.#goOn(),
    S2C_BuildingUpLevel: () => tellRise(() => this.back()),
  };

  override readonly news: News = {
    'Box.Bg_2.RewardPageBtn': () => game.SceneManager.hasEntertainmentReward(this.#building),
    'Box.OpenUpgradeBtn': { eye: () => due('buildingLevel', this.curBuildingId), ear: false },
    'List_4.Box_Reward': ({ isReady }: Gift) => isReady,
  };

  protected override readonly actions: Actions = {
    ...this.#reward.actions,
    CloseButton: () => this.#closeGifts(),
    Box_Reward_1: ({ level, isTaken, isReady }: Gift) => {
      if (isTaken) return refuseTaken(this);
      if (!isReady) return this.refuse(text(Show.buildingLevelTooLow), spoken(Say.buildingLevelTooLow));
      game.SenderService.C2S_BuildingLevelReward({ building_seq_id: this.curBuildingId, building_level: level });
    },
    Button_List_4: this.showThing,
    OpenUpgradeBtn: () => openUpgrade(this, this.#building),
    Prev: () => this.#turn(-1),
    PrevImg: () => this.#turn(-1),
    Next: () => this.#turn(1),
    NextImg: () => this.#turn(1),
    BtnStory: () => this.#tell('BtnStory'),
    BtnBuildInfo: () => this.#tell('BtnBuildInfo'),
    RewardPageBtn: () => {
      this.#showsGifts = true;
      this.#refresh();
      this.#tell('RewardPageBtn');
    },
    BtnStory2: () => this.#repeat(),
    BtnBuildInfo2: () => this.#repeat(),
    QueryBtn: () => this.openOver('GamePlay', [this.#building.buildingId]),
    RankBtn: () => this.openOver('BuildingRank', [this.#building.buildingId]),
  };

  // ---- stories ----

  #drawStory(): void {
    EntertainmentBuildingMethod.initStory(this.panel, this.#building, this.curPageLevel);
  }

  #turn(pages: 1 | -1): void {
    const stories = storiesOf(this.#building);
    const page = stories[stories.findIndex(({ level }) => level === this.curPageLevel) + pages];
    if (!page) return;
    this.curPageLevel = page.level;
    this.#drawStory();
  }

  // ---- gifts ----

  #drawGifts(): void {
    const list = this.panel.find('LevelReward.Bg_2.List_4');
    list.render = (cell) => EntertainmentBuildingMethod.drawGift(cell, cell.dataSource.data);
    list.array = EntertainmentBuildingMethod.giftCells(giftsOf(this.#building));
  }

  #closeGifts(): void {
    this.#showsGifts = false;
    this.enter(1);
    this.#refresh();
    this.speakCurTTS();
  }

  protected override readonly levels = [
    () => [...EntertainmentBuildingMethod.initFirstListByA11y(this.#building), ...this.#reward.entries(this.#building)],
    () => EntertainmentBuildingMethod.initSecondListByA11y(this.#topic, this.#building),
  ];

  /** Opens a topic at the level whose story shows. */
  #tell(topic: Topic): void {
    this.#topic = topic;
    const entries = EntertainmentBuildingMethod.initSecondListByA11y(topic, this.#building);
    const focus = entries.findIndex(({ data }) => data?.level === this.curPageLevel);
    this.enterAloud(2, focus);
  }

  #repeat(): void {
    this.speakCurTTS();
    this.removeAccessibilityBorder();
  }

  override backLastPage(): void {
    if (!this.#showsGifts) return super.backLastPage();
    game.SoundManager.playEffectById(Sound.back);
    this.#closeGifts();
  }

  override oneTouchEvent(node: Node): void {
    const topic = topics[node.name];
    if (!topic) return super.oneTouchEvent(node);
    this.#tell(topic);
    this.addAccessibilityBorder(node);
  }
}
