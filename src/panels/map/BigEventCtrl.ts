import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import type { Touch } from '../../engine/index.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import type { MapEvent } from '../../managers/games/BigEventManager.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { Ask, isDiceOver, namedCard } from '../../rules/mapEvents.ts';
import type { Actions, Hearing } from '../Panel.ts';
import { BigEventMethod, Layer } from './BigEventMethod.ts';
import { initGameUI, isRolling, stopRoll } from './diceBox.ts';
import { EventCrew } from './EventCrew.ts';
import { EventMap } from './EventMap.ts';
import { EventPanel, SIGN } from './EventPanel.ts';
import * as events from './mapEvents.ts';

/** Milliseconds for which the dice show before the story goes on. */
const DICE_TIME = 5000;
const DICE_TASK = 'ShowGame';

/** Options that send cards away. */
const forStaff = [Ask.Stars, Ask.Trade, Ask.Cards, Ask.Team];

/** Events outside the town: a map with signs, and behind each sign an event with options. */
export class BigEventCtrl extends EventPanel {
  #map!: EventMap;
  /** The open event, as it was when it was opened. */
  #event?: MapEvent;
  #choice?: events.Choice;
  #outcome?: events.Choice;
  /** The chosen cards, or the last throw of dice. */
  #crew?: EventCrew;
  #throw?: events.Throw;
  #question: events.Question = 'send';
  /** The request without an answer yet. The server answers with all events. */
  #awaits?: 'departure' | 'giveUp';

  protected override ready(): void {
    this.#map = new EventMap(this.panel);
  }

  /** The reward may have been shown over the event's end. */
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#drawMap();
    if (this.#outcome) {
      this.#showOutcome(this.#outcome);
      this.speakCurTTS();
    } else {
      this.#toMap();
      this.#speakMap();
    }
  }

  override get isSteady(): boolean {
    return isRolling(this.panel);
  }

  /** The server sends events only on request. */
  override renew(): void {
    game.SenderService.C2S_getEventInfo();
  }

  protected override closed(): void {
    this.#map.clear();
    stopRoll(this.panel);
    BigEventMethod.switchLayer(this.panel, Layer.Map);
    this.#event = this.#outcome = undefined;
    this.#awaits = undefined;
  }

  protected override listOf(layer: Layer): FocusItem[] {
    if (layer === Layer.Map) return events.initEventListByA11y();
    if (layer === Layer.Question) return events.initDialogUIByA11y(this.#question);
    if (layer === Layer.Event && this.#outcome) return events.initEventResultUIByA11y(this.#outcome);
    if (layer === Layer.Event) return this.#event ? events.initOperationListByA11y(this.#event) : [];
    if (this.#crew) return this.#crew.entries;
    return this.#choice && this.#throw ? events.initGameUIByA11y(this.#choice, this.#throw) : [];
  }

  #toMap(focus?: number): void {
    this.#outcome = undefined;
    BigEventMethod.switchLayer(this.panel, Layer.Map);
    this.enterLayer(Layer.Map, focus);
  }

  /**
   * On the map the focus stays where it was. An event that is gone leaves it to the next one, or to the one before, but
   * not to the pancakes. The next one may lie out of sight.
   */
  protected override enterLayer(layer: Layer, focus?: number): void {
    const focused = this.curButtonList[this.curIndex]?.gameObj.name;
    const last = this.layer > Layer.Map ? SIGN + this.#event?.seqId : focused;
    super.enterLayer(layer, focus);
    if (layer > Layer.Map) return;
    const place = focus ?? this.curButtonList.findIndex(({ gameObj }) => gameObj.name === last);
    this.selectButton(place < 0 ? Math.min(this.curIndex, this.curButtonList.length - 2) : place);
    this.#map.lookAround();
  }

  #drawMap(): void {
    this.#map.draw();
    BigEventMethod.drawQuiet(this.panel);
  }

  #speakMap(): void {
    const canOpen = events.getCurEventList().some((event) => events.statusOf(event).state !== 'waiting');
    if (canOpen) this.speakCurTTS();
    else game.TTSManager.publicTTS(Say.nothingToDoOutside);
  }

  protected override leaveLayer(): boolean {
    game.TimerManager.removeTask(DICE_TASK);
    if (this.layer === Layer.Event) this.#outcome = undefined;
    return super.leaveLayer();
  }

  // ---- an event ----

  get #current(): MapEvent | undefined {
    return this.#event && events.eventOf(this.#event.seqId);
  }

  override onClick(target: { name: string }, extra?: Touch | FocusItem): void {
    if (target.name.startsWith(SIGN)) this.#open(events.eventOf(Number(target.name.slice(SIGN.length))));
    else super.onClick(target, extra);
  }

  #open(event: MapEvent | undefined): void {
    if (!event) return;
    const { state } = events.statusOf(event);
    if (state === 'waiting') return this.refuse(text(Show.comeBackLater), spoken(Say.comeBackLater));
    const type = events.typeOf(event);
    const finished = game.BigEventManager.getBigEventInfo()?.dayFinishNum.find(({ etype }) => etype === event.etype);
    if (type && (finished?.num ?? 0) >= type.eventCompMaxPerDay)
      return this.refuse(text(Show.noMoreEventsToday), spoken(Say.noMoreEventsToday));
    this.#event = event;
    this.#choice = event.selectId ? events.choiceOf(event.selectId) : undefined;
    if (event.disT && state === 'done') return this.#finish();
    this.#showEvent(event);
    // Cards that were sent after the last throw end the game of dice.
    const hasDice = event.diceN > 0 && !event.disT;
    if (hasDice) this.#showThrow({ points: event.diceV, throws: event.diceN });
    this.speakCurTTS();
    if (hasDice && state === 'done') this.#waitForDice();
  }

  #showEvent(event: MapEvent): void {
    if (event.disT)
      BigEventMethod.initTask(this.panel, event, events.statusOf(event).left, () => {
        this.#toMap();
        game.TTSManager.lockTTS(Say.outsideWorkDone, () => this.speakCurTTS());
      });
    else BigEventMethod.initChoices(this.panel, event);
    this.enterLayer(Layer.Event, 0);
  }

  #showOutcome(outcome: events.Choice): void {
    if (this.#event) BigEventMethod.initOutcome(this.panel, this.#event, outcome);
    this.enterLayer(Layer.Event, 0);
  }

  // ---- requests, and messages from the server ----

  get #request() {
    const { seqId: seq_id = 0 } = this.#event ?? {};
    return { idx: events.indexOf(seq_id), seq_id, selectId: this.#choice?.id };
  }

  /** Takes the option, which ends the event at once or after a while. */
  #send(cards: readonly number[] = []): void {
    const request = { ...this.#request, cardIdStr: cards.join(',') };
    if (!this.#choice?.eventTime) return game.SenderService.C2S_MapEvent_Finish(request);
    this.#awaits = 'departure';
    game.SenderService.C2S_MapEvent_Dispath(request);
  }

  #finish(): void {
    const cardIdStr = (this.#current?.disInfo ?? []).join(',');
    game.SenderService.C2S_MapEvent_Finish({ ...this.#request, cardIdStr });
  }

  protected override readonly answers: Hearing = {
    S2C_getEventInfo: () => this.#hearEvents(),
    S2C_MapEvent_Playdice: ({ data }) => this.#hearThrow({ points: data.randValue, throws: data.diceN }),
    S2C_MapEvent_Finish: ({ data }) => this.#hearOutcome(events.choiceOf(data.nextandweightId)),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  #hearEvents(): void {
    const awaits = this.#awaits;
    const { choice } = this;
    const event = this.#current;
    this.#awaits = undefined;
    this.#drawMap();
    if (awaits === 'departure' && event?.disT) {
      this.#event = event;
      this.#showEvent(event);
      game.TTSManager.lockTTS(Say.crewOnItsWay, () => this.speakCurTTS());
    } else if (this.layer === Layer.Map) this.enterLayer(Layer.Map);
    else if (event) this.#resumeDice(event);
    else if (!this.#outcome) this.#toMap();
    // On a slow connection the player may look at the next event by now.
    if (this.layer !== Layer.Map) return;
    if (awaits === 'giveUp') this.#speakMap();
    // The focus is on an event that the player hasn't heard yet.
    else if (choice !== this.choice) this.tellAfterwards();
  }

  /** In play by ear the reward comes before the story. */
  #hearOutcome(outcome: events.Choice | undefined): void {
    this.#map.clear();
    this.#outcome = outcome;
    if (!outcome) return;
    this.#showOutcome(outcome);
    if (!rewardsOf(outcome).length) this.speakCurTTS();
  }

  protected override readonly actions: Actions = {
    Button_List_1: (choice: events.Choice) => this.#take(choice),
    Button_List_2: (card: CardRecord) => {
      if (!this.#crew?.pick(card)) return;
      this.#crew.draw();
      this.enterLayer(Layer.Staff);
    },
    DispatchBtn: () => this.#crew?.isEnough() && this.#ask('send'),
    AgainBtn: () => {
      if (isRolling(this.panel)) this.refuseSwipe();
      else game.SenderService.C2S_MapEvent_Playdice(this.#request);
    },
    GiveUpBtn: () => this.#ask(this.#current?.disT ? 'callBack' : 'giveUp'),
    ConfirmBtn: () => {
      this.leaveLayer();
      if (this.#question !== 'send') return this.#giveUp();
      this.leaveLayer();
      this.#send(this.#crew?.ids);
    },
    // If the work has ended meanwhile, shows the outcome.
    CloseBtn: () => {
      const event = this.#current;
      if (!this.#outcome && event?.disT && events.statusOf(event).state === 'done') this.#finish();
      else this.leaveLayer();
    },
    CloseButton: () => void this.leaveLayer(),
    CloseDiaBtn: () => void this.leaveLayer(),
    OpenPannockBtn: () => game.PanelManager.openPanel('Pannock', { type: 1 }, this),
  };

  #take(choice: events.Choice): void {
    // Until the server answers, the option that was taken first counts: dice that were thrown for it decide nothing else.
    if (game.WebSocketManager.isStepUnderWay) return this.refuse('');
    this.#choice = choice;
    const { eventfunctionType: ask, eventfunctionParam } = choice;
    const [first = 0, second = 0, third = 0] = eventfunctionParam;
    const price = { types: [first], ids: [second], counts: [third] };
    if (ask === Ask.Dice) game.SenderService.C2S_MapEvent_Playdice(this.#request);
    else if (forStaff.includes(ask)) this.#chooseStaff(choice);
    else if (ask === Ask.Thing && game.ItemManager.checkConsumeItem(price).length)
      this.refuse(text(Show.notEnoughForThis), spoken(Say.notEnoughForThis));
    else if (ask === Ask.Score && game.RoleManager.getScoreByType(first) < second)
      this.refuse(text(Show.totalScoreTooLow), spoken(Say.totalScoreTooLow));
    else this.#send();
  }

  #chooseStaff(choice: events.Choice): void {
    const crew = new EventCrew(this, choice);
    if (namedCard(choice)) {
      if (crew.takeNamed()) this.#send(crew.ids);
      return;
    }
    this.#crew = crew;
    crew.draw();
    // The list of cards has one entry fewer before the first card than that of options.
    this.enterLayer(Layer.Staff, Math.max(0, this.curIndex - 1));
    this.speakCurTTS();
  }

  #ask(question: events.Question): void {
    this.#question = question;
    BigEventMethod.initDialogUI(this.panel, question);
    this.enterLayer(Layer.Question, 0);
    this.firstTTS(undefined, Say.confirmOrGoBack);
  }

  #giveUp(): void {
    const type = this.#event && events.typeOf(this.#event);
    const info = game.BigEventManager.getBigEventInfo();
    const times = info?.giveUpNum.find(({ etype }) => etype === type?.eventType)?.num ?? 0;
    if (type && times >= type.eventAbanMaxnum)
      return this.refuse(text(Show.noMoreGivingUp), spoken(Say.noMoreGivingUp));
    this.#awaits = 'giveUp';
    const { idx, seq_id } = this.#request;
    game.SenderService.C2S_MapEvent_GiveUp({ idx, seq_id });
    this.#toMap(0);
  }

  // ---- dice ----

  #showThrow(thrown: events.Throw, done?: () => void): void {
    if (!this.#choice) return;
    this.#crew = undefined;
    this.#throw = thrown;
    initGameUI(this.panel, this.#choice, thrown, done);
    this.enterLayer(Layer.Staff, 0);
  }

  /** The story goes on when the throw was said, or shown for a while. */
  #hearThrow(thrown: events.Throw): void {
    const isOver = this.#choice !== undefined && isDiceOver(this.#choice, thrown.points, thrown.throws);
    const isByEar = game.AccessHandler.isAccessibility;
    this.#showThrow(thrown, isByEar ? () => this.#tellThrow(isOver) : undefined);
    if (isOver && !isByEar) this.#waitForDice();
  }

  /** The dice have come to rest. The player may have left them meanwhile. */
  #tellThrow(isOver: boolean): void {
    if (!this.isInFront || this.layer !== Layer.Staff) return;
    game.TTSManager.lockTTS(this.getTTS(), () => {
      if (isOver && this.isInFront) this.#send();
    });
  }

  #waitForDice(): void {
    game.TimerManager.addTimeout(this.own(DICE_TASK), DICE_TIME, () => this.#current && this.#send());
  }

  /** The answer to the last throw, or the request for what follows from it, was lost with the connection. */
  #resumeDice(event: MapEvent): void {
    const isOver = !event.disT && events.statusOf(event).state === 'done';
    if (!isOver || game.TimerManager.hasTask(DICE_TASK)) return;
    this.#choice = events.choiceOf(event.selectId);
    this.#showThrow({ points: event.diceV, throws: event.diceN });
    this.#waitForDice();
  }
}
