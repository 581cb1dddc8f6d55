import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Picture, Say, Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import { isWithin, listRow, type Node } from '../../engine/index.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import type { CardSkillEntry } from '../../managers/cards/cardSkills.ts';
import type { S2C_BountyTaskResults } from '../../net/proto.gen.ts';
import { START_TICKET } from '../../rules/bounties.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { Cost } from '../shared/costArgs.ts';
import { explain } from '../shared/explain.ts';
import { BountyCrewMethod, crewFor, getUseName, hasCandidates } from './BountyCrewMethod.ts';
import { BountyDetailMethod } from './BountyDetailMethod.ts';
import { BountyOrderMethod, buttons, type Page } from './BountyOrderMethod.ts';
import { BountyResultsMethod } from './BountyResultsMethod.ts';
import { type EventRow, getAttribute } from './bountyAttributes.ts';
import { hurry, setOff } from './bountyStart.ts';
import * as bounty from './bountyTasks.ts';
import { BountyState, type Task } from './bountyTasks.ts';
import { tellCount, tellExchange, useTickets } from './tickets.ts';

/** The numbers of entries before the first card of the crew's page, and before the first task. */
const BEFORE_CARDS = 3;
const BEFORE_TASKS = 2;

/** The entry that says how the open task is going. */
const STATE = 1;

/** The bounty tasks: the player chooses one, sends a crew, and reads the result. */
export class BountyOrderCtrl extends Panel<'BountyOrder'> {
  protected override readonly help = 2035;
  protected override readonly found = {
    Title: 'TaskBtn',
    ItemStateBtn: 'ItemBtn',
    RiskValueBtn: 'RiskBtn',
    ChanceValueBtn: 'ChanceBtn',
    YieldValueBtn: 'YieldBtn',
    Btn_List_Click: 'CityBtn',
  };

  #page: Page = 'OrderPlace';
  /** The places of the tasks, in the order of the list. */
  #places: readonly number[] = [];
  /** The open task. Another one may come to its place. */
  #open?: Pick<Task, 'task_index' | 'seq_id'>;
  /** The ids of the chosen cards. */
  #crew: readonly number[] = [];
  #state = BountyState.Open;

  override rehearse(): void {
    BountyOrderMethod.initOrderPlace(this.panel, bounty.tasksToShow());
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.everySecond(() => this.#tick());
    if (this.#page === 'OrderReward' && this.#result) this.#showResult(this.#result);
    else if (this.#page === 'OrderPlace' || this.#page === 'OrderReward') this.#init(this.#focused, this.#beside);
    else if (!this.#task) this.#tellReplaced();
    else if (this.#page === 'Card' && !this.#task.start_time) this.#showCrew();
    else this.#showDetail();
  }

  protected override closed(): void {
    this.#forget();
    this.#page = 'OrderPlace';
  }

  get #task(): Task | undefined {
    const task = bounty.taskAt(this.#open?.task_index);
    return task?.seq_id === this.#open?.seq_id ? task : undefined;
  }

  /** A crew that has left stays the same; the choice only counts before. */
  #goers({ stationed_card_list: gone }: Task): readonly number[] {
    return gone.length ? gone.map(({ card_id }) => card_id) : this.#crew;
  }

  /** The place of the focused task in the list; after a look at something else it is still there. */
  get #focused(): number | undefined {
    return this.#page === 'OrderPlace' ? this.#places[this.curIndex - BEFORE_TASKS] : undefined;
  }

  /** The focused entry if it isn't a task, but about the starts or how to play. */
  get #beside(): number | undefined {
    return this.#page === 'OrderPlace' && !this.#focused ? this.indexList[1] : undefined;
  }

  get #tasks(): Task[] {
    return this.#places.flatMap((place) => bounty.taskAt(place) ?? []);
  }

  /** The result of the open task, once the server has sent it. */
  get #result(): S2C_BountyTaskResults | undefined {
    const told = game.OrderManager.getBountyTaskResultsList();
    const task = this.#task;
    // If an answer comes twice, the second one has no task any more.
    return task && told.find(({ task_index, seq_id }) => task_index === task.task_index && seq_id === task.seq_id);
  }

  // ---- pages ----

  #show(page: Page): void {
    this.#page = page;
    BountyOrderMethod.openUI(this.panel, page);
    this.removeAccessibilityBorder();
  }

  /** Draws all tasks, and goes to a place or an entry; else to the first task that is finished, or the first of all. */
  #init(place = 0, entry?: number): void {
    this.#places = bounty.tasksToShow().map(({ task_index }) => task_index);
    this.#show('OrderPlace');
    BountyOrderMethod.initOrderPlace(this.panel, this.#tasks);
    const finished = this.#tasks.findIndex((task) => bounty.getBountyState(task) === BountyState.Finished);
    const isBack = this.#places.includes(place);
    const focus = Math.max(0, isBack ? this.#places.indexOf(place) : finished);
    // Players who come back find the list as they left it.
    if (!isBack) this.panel.find('OrderPlace.List_Order').scrollTo(focus);
    this.enterAloud(1, entry ?? (this.#tasks.length ? BEFORE_TASKS + focus : 0));
    game.Utilities.checkGameIntro(this, this.help);
  }

  #forget(): void {
    this.#open = undefined;
    this.#crew = [];
  }

  /** Goes back to the list, to the open task or to the one that came to a place. */
  #leaveDetail(place = this.#open?.task_index): void {
    this.#forget();
    this.#init(place);
  }

  #lookAt(task: Task): void {
    const { task_index, seq_id } = task;
    this.#open = { task_index, seq_id };
    this.#crew = [];
    this.#showDetail();
  }

  #showDetail(): void {
    const task = this.#task;
    if (!task) return;
    const isBack = this.#page === 'BountyDetail';
    this.#state = bounty.getBountyState(task);
    this.#show('BountyDetail');
    BountyDetailMethod.initBountyDetailUI(this.panel, task, this.#goers(task));
    this.enter(1, isBack ? undefined : 0);
    this.speakCurTTS();
  }

  #showCrew(): void {
    const task = this.#task;
    if (!task) return;
    if (bounty.getBountyState(task) === BountyState.Running)
      return this.refuse(text(Show.alreadyOnTheRoad), spoken(Say.alreadyOnTheRoad));
    const isBack = this.#page === 'Card';
    this.#show('Card');
    BountyCrewMethod.initCardListUI(this.panel, task, this.#goers(task));
    if (!isBack) this.panel.find('Card.List_Card').scrollTo(0);
    const hasPeople = hasCandidates();
    this.enter(1, isBack ? undefined : hasPeople ? BEFORE_CARDS : 0);
    if (hasPeople) this.sayFirst(spoken(Say.chooseWhoGoes));
    else game.TTSManager.publicTTS(Say.nobodyToSend);
  }

  #askResult({ task_index, seq_id }: Task): void {
    this.#open = { task_index, seq_id };
    if (this.#result) this.#showResult(this.#result);
    else game.SenderService.C2S_BountyTaskResults({ task_index });
  }

  #showResult(result: S2C_BountyTaskResults): void {
    if (!this.#task) return;
    this.#show('OrderReward');
    BountyResultsMethod.initReward(this.panel, result, this.#task);
    this.enterAloud(1, 0);
  }

  protected override readonly answers: Hearing = {
    S2C_PushBountyTaskCount: () => {
      BountyOrderMethod.refreshOrderTime(this.panel);
      tellCount(this, 'OrderTimes');
    },
    // Before an answer comes, the player may open another task, and stays there.
    S2C_BountyTaskStart: ({ data }) => {
      if (data.task_info?.seq_id === this.#open?.seq_id) {
        this.#crew = [];
        this.silently(() => this.#showDetail());
        this.selectButton(0);
        BountyDetailMethod.playSetOff(this.panel);
      }
      game.TTSManager.lockTTS(Say.offTheyGo, () => this.speakCurTTS());
    },
    // By now the player may look at another one, and stays there.
    S2C_BountyTaskRefresh: ({ data }) => {
      const place = data.task_info?.task_index;
      const isThere = this.#open ? !this.#task : this.#focused === place;
      if (isThere) this.#leaveDetail(place);
      else this.#redrawList();
      tellExchange(this, isThere);
    },
    S2C_RefreshBountyTask: () => {
      if (this.#open && !this.#task) this.#tellReplaced();
      else this.#redrawList();
    },
    S2C_BountyTaskReceiveReward: () => this.#redrawList(),
    S2C_PushReward: (event) => {
      if (this.#page === 'BountyDetail') this.#showDetail();
      else if (this.#page === 'OrderReward') {
        this.#forget();
        this.#init();
      } else this.#redrawList();
      game.Utilities.showRewardInfo(event, this);
    },
    S2C_BountyTaskResults: () => {
      if (this.#result && !this.isLate('C2S_BountyTaskResults')) this.#showResult(this.#result);
    },
  };

  #redrawList(): void {
    if (this.#page !== 'OrderPlace') return;
    BountyOrderMethod.initOrderPlace(this.panel, this.#tasks);
    this.enter(1);
  }

  /** Tells that the open task was replaced, because it wasn't begun in time. */
  #tellReplaced(): void {
    this.#leaveDetail();
    game.TipsManager.showTip(Show.bountyReplaced);
    game.TTSManager.lockTTS(Say.bountyReplaced, () => this.speakCurTTS());
  }

  #tick(): void {
    BountyOrderMethod.drawTimes(this.panel, this.#tasks);
    const task = this.#task;
    if (!task || this.#page !== 'BountyDetail') return;
    BountyDetailMethod.drawState(this.panel, task);
    const state = bounty.getBountyState(task);
    // The new state is said after the present speech.
    if (state === this.#state || game.TTSManager.isBusy) return;
    this.#state = state;
    this.enter(1, STATE);
    if (this.isInFront) this.speakCurTTS();
  }

  protected override readonly isTimed = true;

  protected override readonly levels = [() => this.#entries()];

  #entries(): FocusItem[] {
    const task = this.#task;
    if (this.#page === 'OrderPlace' || !task) return BountyOrderMethod.initOrderPlaceByA11y(this.#tasks);
    if (this.#page === 'BountyDetail') return BountyDetailMethod.initBountyDetailByA11y(task, this.#goers(task));
    if (this.#page === 'Card') return BountyCrewMethod.initCardListUIByA11y(task, this.#goers(task));
    return this.#result ? BountyResultsMethod.initOrderRewardByA11y(this.#result) : [];
  }

  protected override readonly actions: Actions = {
    // The list of tasks.
    OrderTimes: () => (bounty.startsLeft().limit ? useTickets(this, START_TICKET) : this.refuse('')),
    BtnCheck: (task: Task) => this.#lookAt(task),
    BtnIng: (task: Task) => this.#lookAt(task),
    BtnReward: (task: Task) => this.#askResult(task),
    BoxItem_Button: (task: Task) => this.showThing(bounty.costOf(task)),
    Food_Button: this.showThing,
    BackButton_1: () => this.back(),

    // An open task.
    CloseButton: () => this.#leaveDetail(),
    CardBtn: () => this.#showCrew(),
    GiveUpBtn: () =>
      this.openOver('SelectCard', [2, { index: this.#open?.task_index ?? 0, seqId: this.#open?.seq_id ?? 0 }]),
    SetOffBtn: () => this.#with((task) => setOff(this, task, this.#crew)),
    SpeedUpBtn: () => this.#with((task) => hurry(this, task)),
    RewardBtn: () => this.#with((task) => this.#askResult(task)),
    SupBtn: () => this.#with((task) => this.#buy(task)),
    ItemBtn: () => this.#with((task) => this.#buy(task)),
    Button_List_1: this.showThing,
    Button_List_2: this.showThing,

    // The choice of a crew.
    Button_List_Card: (card: CardRecord) => this.#with((task) => this.#choose(card, task)),
    CloseBtn: () => this.#showDetail(),
    ConfirmBtn: () => this.#showDetail(),
    SkillInfoBtn: (skill: CardSkillEntry) => BountyCrewMethod.initSkillDescBox(this.panel, skill),
    CloseSkillDescBtn: () => this.#hide('SkillDescBox'),

    // Explanations of signs.
    RiskDialogBtn: () => explain(this.panel, [Picture.risk, Show.risk, Show.whatRiskMeans]),
    ChanceDialogBtn: () => explain(this.panel, [Picture.luck, Show.luck, Show.whatLuckMeans]),
    YieldDialogBtn: () => explain(this.panel, [Picture.gain, Show.gain, Show.whatGainMeans]),
    EventBtn: ({ typeIconId, typeNameId, typeDes }: EventRow) => explain(this.panel, [typeIconId, typeNameId, typeDes]),
    CloseDialogBtn: () => this.#hide('Dialog'),
    TipsBtn: () => this.#with((task) => BountyCrewMethod.initDetailUI(this.panel, task)),
    CloseDetailBtn_1: () => this.#hide('Detail'),
    CloseDetailBtn_2: () => this.#hide('Detail'),

    // The result of a task.
    BackButton: () => this.#leaveDetail(),
    Button_Item_Click: this.showThing,
    CityBtn: () => this.#with(({ task_index }) => game.SenderService.C2S_BountyTaskReceiveReward({ task_index })),
  };

  #with(does: (task: Task) => void): void {
    if (this.#task) does(this.#task);
  }

  #hide(box: string): void {
    fill(this.panel, { [box]: { visible: false } });
  }

  #buy(task: Task): void {
    const cost = bounty.costOf(task);
    const state = bounty.getBountyState(task);
    if (state === BountyState.Finished) return this.#askResult(task);
    if (state !== BountyState.Open) return;
    if (cost && !bounty.isPayable(cost)) this.openOver('CostDialog', [[cost], Cost.Order, [task.seq_id]]);
    else this.speakCurTTS();
  }

  /** In play by sight, one card more replaces the first chosen one. */
  #choose(card: CardRecord, task: Task): void {
    const { id, buildingId, bountyTaskId } = card;
    if (buildingId || bountyTaskId)
      return this.refuse(text(buildingId ? Show.worksAt : Show.awayOnBounty, getUseName(card)));
    if (task.start_time) return this.refuse(text(Show.alreadyOnTheRoad), spoken(Say.alreadyOnTheRoad));
    const isChosen = this.#crew.includes(id);
    const room = task.row.dispatchNum;
    if (isChosen) this.#crew = this.#crew.filter((one) => one !== id);
    else if (this.#crew.length < room) this.#crew = [...this.#crew, id];
    else if (game.AccessHandler.isAccessibility) return this.refuse(text(Show.crewComplete), spoken(Say.crewComplete));
    else this.#crew = [...this.#crew.slice(1), id];
    BountyCrewMethod.initCardListUI(this.panel, task, this.#goers(task));
    const free = crewFor(task).filter((one) => !one.buildingId && !one.bountyTaskId).length;
    const isComplete = !isChosen && this.#crew.length === Math.min(room, free);
    // The last entry confirms the choice.
    this.enter(1, isComplete ? this.curButtonList.length - 1 : undefined);
    const scores = getAttribute(task, this.#crew);
    const news = [spoken(isChosen ? Say.staysAtHome : Say.goesWithThem), scores, isComplete && this.getTTS()];
    game.TTSManager.TTSSpeak(news.filter(Boolean).join(','));
  }

  /** The focused card is highlighted. */
  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    super.oneSwipeEvent(direction, speak);
    if (this.#page === 'Card') this.panel.find('Card.List_Card').scrollTo(Math.max(this.curIndex - BEFORE_CARDS, 0));
  }

  override backLastPage(): void {
    if (this.#page === 'OrderPlace') return super.backLastPage();
    if (game.AccessHandler.isAccessibility) game.SoundManager.playEffectById(Sound.back);
    if (this.#page === 'Card') this.#showDetail();
    else this.#leaveDetail();
  }

  protected override entryAt(node: Node): string {
    const task = this.#page === 'OrderPlace' && node.name === 'Button_List_Item' && listRow(node)?.record.data;
    if (task) return buttons[bounty.getBountyState(task)];
    if (node.name === 'ItemStateBtn' && this.#task && bounty.getBountyState(this.#task) === BountyState.Running)
      return 'SpeedUpBtn';
    return isWithin(node, 'Reward') ? 'TaskRewardBtn' : super.entryAt(node);
  }
}
