import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import {
  type Animator,
  clock,
  frames,
  type Label,
  type Node,
  type NodeSpec,
  stage,
  tweens,
} from '../../engine/index.ts';
import { coinsFor, eggLimit, gradeOf } from '../../rules/pannock.ts';
import { type Actions, Panel } from '../Panel.ts';
import { fill } from '../shared/fill.ts';
import type { Hearing } from '../shared/hear.ts';
import { type Customer, type Level, listOf, PannockMethod } from './PannockMethod.ts';
import * as kitchen from './pannockKitchen.ts';

export interface PannockArgs {
  /** 0 the story of a new player, 1 once more for fun. */
  readonly type?: 0 | 1;
  /** The player comes back from a story or a help page; the story isn't told again. */
  readonly plotBack?: boolean;
}

enum Phase {
  Prepare = 0,
  Oil = 1,
  Dough = 2,
  Eggs = 3,
  ScallionOil = 4,
  FlipWait = 5,
  Grill = 6,
  Filling = 7,
  RollUp = 8,
  Pack = 9,
  Next = 10,
  Result = 11,
  End = 12,
}

const REPLAY_LEVEL = 101;
const HELP = 9002;
const MUSIC = { stall: 20002, town: 20001 } as const;

/** Two eggs can't fall at once. */
const Egg_Interval_Limit = 100;
/** No finger is that quick. */
const KEY_TIME = 10;

/** The batter turns golden, then brown. */
const GOLDEN = '#f7cc83';
const BROWN = '#895606';

/** How a customer takes the pancake, by the hearts that were lost with it. */
const reactions = [
  { face: 10124, voice: 'good' },
  { face: 10123, voice: 'middle' },
  { face: 10125, voice: 'bad' },
] as const;

/** All that may still run when the player leaves. */
const tasks = [
  ...['ShowEggs', 'PlaceEggs', 'EggsCountdown', 'PlaceEggsLoop', 'FlipLoop', 'FireFlicker', 'WaferPerfect', 'Pie'].map(
    (name) => `Pannock_${name}`,
  ),
  'Pannock_Money',
  'InventCtrl_PhoneLoop',
  'InventCtrl_Circle_1Loop',
  'InventCtrl_Circle_2Loop',
];

/** The first days of a new player: pancakes at a street stall, one customer after the other. */
export class PannockCtrl extends Panel {
  curPlayType: 0 | 1 = 0;
  curInfo?: Customer;
  curProcess = Phase.Prepare;
  useEggCount = 0;
  lastUseEggTime = 0;
  hp = 0;
  reduceHp = 0;
  curMoney = 0;
  grilledStartTime = 0;
  canStartPlaceEggs = false;
  #egg?: NodeSpec;
  /** The level whose end was told to the server, until it has answered. */
  #reported = 0;
  #isGrilling = false;

  override onOpen(openArgs?: PannockArgs): void {
    super.onOpen(openArgs);
    this.curPlayType = openArgs?.type ?? this.curPlayType;
    void game.ResourceManager.load<NodeSpec>(PrefabsConfig.PlaceEgg).then((egg) => {
      this.#egg = egg;
    });
    PannockMethod.initOtherUI(this.panel);
    PannockMethod.startHand(this.panel);
    // The end of the level is still on its way; its answer leads on.
    if (this.#reported > game.LoginManager.getPannockInfo().guideId)
      return fill(this.panel, { Dialog: { visible: false } });
    this.#reported = 0;
    if (this.#nextLevel) {
      game.SoundManager.playBGM(MUSIC.stall);
      this.#init(openArgs);
    } else if (this.curPlayType) console.warn(`没有关卡 ${REPLAY_LEVEL}`);
    else game.SenderService.C2S_GetProfessionStats();
  }

  override onClose(): void {
    const wasOpen = this.panel.visible;
    super.onClose();
    if (!wasOpen) return;
    for (const task of tasks) game.TimerManager.removeTask(task);
    frames.clearAll(this.panel);
    this.#stopGrill();
    kitchen.reset(this.panel);
    game.Utilities.lockOperation(false);
    game.SoundManager.playBGM(MUSIC.town);
    this.curProcess = Phase.Prepare;
    this.useEggCount = this.lastUseEggTime = this.reduceHp = this.curMoney = 0;
  }

  // ---- levels ----

  get curId(): number {
    return this.curInfo?.level.id ?? 0;
  }

  get #nextLevel(): Level | undefined {
    const id = this.curPlayType ? REPLAY_LEVEL : game.LoginManager.getPannockInfo().guideId + 1;
    return game.JsonTool.findRow('PannockLevel', id);
  }

  #init(openArgs?: PannockArgs): void {
    if (!this.#updateInfo()) return;
    if (!openArgs?.plotBack && this.#tellStart(openArgs)) return;
    this.#showStart();
  }

  /** The story before the level, if there is one. */
  #tellStart(openArgs?: PannockArgs): boolean {
    const { panel } = this;
    const dialogId = this.curInfo?.level.startPlot;
    if (!dialogId) return false;
    const hidden = { visible: false };
    fill(panel, { Start: hidden, 'UI.Role': hidden, 'UI.Move.FrameDay': hidden, Mask: { visible: true } });
    const initOverCB = () => fill(panel, { Mask: { visible: false } });
    this.openOver('PlotDialog', { dialogId, initOverCB }, { type: this.curPlayType, ...openArgs, plotBack: true });
    return true;
  }

  /** Reads the level and its first customer; without one the game is over. */
  #updateInfo(): boolean {
    const level = this.#nextLevel;
    this.curMoney = this.curPlayType ? 0 : game.LoginManager.getPannockInfo().money;
    fill(this.panel, { 'UI.Move.Money.Bg.Label': String(this.curMoney), 'UI.Move.Money.Add.Label': '' });
    if (!level) {
      this.curInfo = undefined;
      this.switchProcess(Phase.End);
      return false;
    }
    this.#meet(level, 0);
    this.hp = level.maxHP;
    PannockMethod.updateHP(this.panel, this.hp, level.maxHP);
    return true;
  }

  #meet(level: Level, index: number): void {
    this.curInfo = { level, index, eggCount: level.eggCount[index] ?? 1 };
    this.reduceHp = 0;
  }

  #showStart(): void {
    const { curInfo, panel } = this;
    if (!curInfo) return;
    fill(panel, { Mask: { visible: false } });
    PannockMethod.initStartUI(panel, curInfo);
    this.#say(PannockMethod.initStartUIByA11y(curInfo));
    this.#startReset();
  }

  #say(list: ReturnType<typeof PannockMethod.initPlayUIByA11y>): void {
    this.forgetAll();
    this.curButtonList = list;
    this.speakCurTTS();
  }

  /** The next customer comes when the kitchen is clean. */
  #startReset(): void {
    kitchen.reset(this.panel);
    game.Utilities.lockOperation(true);
    kitchen.later(this.panel, 700, () => {
      game.Utilities.lockOperation(false);
      if (this.curProcess >= Phase.FlipWait) this.switchProcess(Phase.Prepare);
    });
  }

  // ---- one pancake ----

  /** What comes late from a level that is over, or before one begins, is refused. */
  switchProcess(phase: Phase): void {
    const { panel, curInfo } = this;
    if (phase === Phase.Prepare && panel.find('Start')?.visible) return;
    if (this.curProcess === Phase.Result && phase !== Phase.Prepare && phase !== Phase.End) return;
    if (phase === Phase.Eggs && listOf(panel).array.length < (curInfo?.eggCount ?? 0)) {
      this.canStartPlaceEggs = true;
      return;
    }
    this.curProcess = phase;
    this.#phases[phase]();
  }

  readonly #phases: Readonly<Record<Phase, () => void>> = {
    [Phase.Prepare]: () => this.#prepare(),
    [Phase.Oil]: () => kitchen.startApplyOil(this.panel, () => this.switchProcess(Phase.Dough)),
    [Phase.Dough]: () => kitchen.startMakeDough(this.panel, () => this.switchProcess(Phase.Eggs)),
    [Phase.Eggs]: () => this.#startEggs(),
    [Phase.ScallionOil]: () => kitchen.startScallionOil(this.panel, () => this.switchProcess(Phase.FlipWait)),
    [Phase.FlipWait]: () => PannockMethod.waitFlip(this.panel),
    [Phase.Grill]: () => this.#startGrilled(),
    [Phase.Filling]: () => {
      kitchen.startAddFilling(this.panel);
      this.switchProcess(Phase.RollUp);
    },
    [Phase.RollUp]: () => kitchen.startRollUp(this.panel, () => this.switchProcess(Phase.Pack)),
    [Phase.Pack]: () => this.#startPack(),
    [Phase.Next]: () => this.#startReset(),
    [Phase.Result]: () => this.#showResult(),
    [Phase.End]: () => this.#endPannock(),
  };

  #prepare(): void {
    if (!this.curInfo) return;
    PannockMethod.startPrepare(this.panel, this.curInfo);
    this.forgetAll();
    this.curButtonList = PannockMethod.initPlayUIByA11y();
    this.#showEggsWithTimer();
    this.switchProcess(Phase.Oil);
  }

  /** One egg after the other is laid out, while oil and dough are on their way. */
  #showEggsWithTimer(): void {
    const list = listOf(this.panel);
    list.array = [];
    this.canStartPlaceEggs = false;
    game.TimerManager.removeTask('Pannock_ShowEggs');
    game.TimerManager.addInterval('Pannock_ShowEggs', 300, () => {
      if (list.array.length < (this.curInfo?.eggCount ?? 0)) {
        list.array = [...list.array, { Image: { visible: true } }];
        return game.SoundManager.playEffectById(10070);
      }
      game.TimerManager.removeTask('Pannock_ShowEggs');
      if (this.canStartPlaceEggs) this.switchProcess(Phase.Eggs);
    });
  }

  // ---- eggs ----

  #startEggs(): void {
    this.useEggCount = 0;
    this.lastUseEggTime = 0;
    if (this.curInfo) PannockMethod.startPlaceEggs(this.panel, this.curInfo);
  }

  /** Any touch anywhere lays an egg, whatever else it does. */
  override addListener(): void {
    super.addListener();
    stage.on('press', this.onMouseDownByEgg, this);
  }

  onMouseDownByEgg(): void {
    if (this.curProcess === Phase.Eggs && this.panel.visible) this.#handlePlaceEggs();
  }

  #handlePlaceEggs(): void {
    if (clock.now - this.lastUseEggTime < Egg_Interval_Limit) return console.warn('放鸡蛋太快了');
    const list = listOf(this.panel);
    if (this.useEggCount === 0) this.#startLimit();
    if (this.useEggCount < list.array.length) {
      const index = this.useEggCount;
      list.array = list.array.map((egg, i) => (i === index ? { Image: { visible: false } } : egg));
      if (this.#egg) kitchen.dropEgg(this.panel, this.#egg, index);
    }
    this.lastUseEggTime = clock.now;
    this.useEggCount += 1;
    if (this.useEggCount !== list.array.length) return;
    game.TimerManager.removeTask('Pannock_PlaceEggs', false);
    game.TimerManager.removeTask('Pannock_EggsCountdown', false);
  }

  /** The time runs from the first egg on. */
  #startLimit(): void {
    const limit = eggLimit(this.curInfo?.eggCount ?? 1) * 1000;
    const { panel } = this;
    let ticked = 0;
    PannockMethod.endHint(panel, 'Pannock_PlaceEggsLoop');
    fill(panel, {
      'Work.TextBox': { visible: true },
      'Work.TextBox.FlipImage': { visible: false },
      'Work.TextBox.Label_1': '',
      'Work.TextBox.Label_4': '',
      'Work.TextBox.Label_2': text(10287),
    });
    game.TimerManager.addTimeout('Pannock_PlaceEggs', limit, () => this.#judgeEggs());
    game.TimerManager.addCountdown(
      'Pannock_EggsCountdown',
      limit,
      (left) => {
        fill(panel, { 'Work.TextBox.Label_3': (left / 1000).toFixed(1) });
        if (ticked && clock.now - ticked < 1000) return;
        ticked = clock.now;
        game.SoundManager.playEffectById(10051);
      },
      () => fill(panel, { 'Work.TextBox': { visible: false } }),
      100,
    );
  }

  #judgeEggs(): void {
    if (this.useEggCount < (this.curInfo?.eggCount ?? 0)) this.#loseHeart();
    this.#checkHearts();
    kitchen.endPlaceEggs(this.panel, () => this.switchProcess(Phase.ScallionOil));
  }

  // ---- hearts ----

  #loseHeart(): void {
    this.hp -= 1;
    this.reduceHp += 1;
    PannockMethod.reduceHPAnim(this.panel, 1);
    game.TTSManager.TTSSpeak(text(10468, 1, this.hp));
  }

  #checkHearts(): void {
    this.hp = Math.max(this.hp, 0);
    PannockMethod.updateHP(this.panel, this.hp, this.curInfo?.level.maxHP ?? 0);
    if (!this.hp) this.switchProcess(Phase.Result);
  }

  // ---- turning over and baking ----

  #endFlip(): void {
    // From here on the pan is heard.
    game.TTSManager.stopTTS();
    PannockMethod.endHint(this.panel, 'Pannock_FlipLoop');
    game.Utilities.lockOperation(true);
    kitchen.startFlip(this.panel, () => {
      game.Utilities.lockOperation(false);
      this.switchProcess(Phase.Grill);
    });
  }

  /** The marks of the grill in seconds. Ears need a little longer than eyes. */
  get #marks(): readonly number[] {
    const { level, index } = this.curInfo ?? {};
    if (!level || index === undefined) return [];
    const marks = game.AccessHandler.isAccessibility
      ? [level.timeMang_1, level.timeMang_2, level.timeMang_3, level.timeMang_4, level.timeMang_5]
      : [level.time_1, level.time_2, level.time_3, level.time_4, level.time_5];
    return marks.map((mark) => mark[index] ?? 0);
  }

  #startGrilled(): void {
    const { panel } = this;
    const marks = this.#marks;
    const fire = panel.find('Work.Grilled.Fire') as Node;
    this.#stopGrill();
    PannockMethod.drawGrill(panel, marks);
    this.#isGrilling = true;
    this.grilledStartTime = clock.now;
    const { width } = panel.find('Work.Grilled') as Node;
    tweens.to(fire, { x: width }, (marks[4] ?? 1) * 1000, { done: () => this.#endGrilled() });
    game.TimerManager.addInterval('Pannock_FireFlicker', 1000, () => {
      tweens.stop(fire.scale);
      tweens.chain(fire.scale, [
        [{ x: 1.2, y: 1.2 }, 500],
        [{ x: 0.7, y: 0.7 }, 500],
      ]);
    });
    this.#changeWaferColor();
  }

  /** How it looks and sounds while it bakes: the same for everybody. */
  #changeWaferColor(): void {
    const { level, index = 0 } = this.curInfo ?? {};
    const [perfect, golden, brown] = [level?.time_2, level?.time_3, level?.time_5].map((mark) => mark?.[index] ?? 0);
    const { SoundManager: sounds } = game;
    sounds.playEffectById(10045);
    kitchen.wafer(this.panel).forEach((part, i) => {
      part.color = kitchen.RAW;
      tweens.to(part, { color: GOLDEN }, (golden ?? 0) * 1000, {
        done: () => {
          if (!i) {
            sounds.stopEffect(10045);
            sounds.playEffectById(10046);
          }
          const rest = ((brown ?? 0) - (golden ?? 0)) * 1000;
          tweens.to(part, { color: BROWN }, rest, { done: () => i || sounds.stopEffect(10046) });
        },
      });
    });
    game.TimerManager.addTimeout('Pannock_WaferPerfect', Math.max((perfect ?? 0) - 0.2, 0) * 1000, () =>
      sounds.playEffectById(10074),
    );
  }

  /** The fire goes out. */
  #stopGrill(): void {
    this.#isGrilling = false;
    const fire = this.panel.find('Work.Grilled.Fire') as Node;
    for (const moving of [fire, fire.scale, ...kitchen.wafer(this.panel)]) tweens.stop(moving);
    for (const task of ['Pannock_FireFlicker', 'Pannock_WaferPerfect']) game.TimerManager.removeTask(task);
    for (const id of [10045, 10046]) game.SoundManager.stopEffect(id);
  }

  #endGrilled(): void {
    if (!this.#isGrilling) return;
    const { panel } = this;
    const grade = gradeOf(this.#marks, (clock.now - this.grilledStartTime) / 1000);
    this.#stopGrill();
    const [baked] = kitchen.wafer(panel);
    for (const half of ['HalfWafer_Up', 'HalfWafer_Down'])
      fill(panel, { [`Work.Main.Back.${half}`]: { color: baked?.color ?? GOLDEN } });
    PannockMethod.showGrilledResult(panel, grade);
    if (grade === 1 || grade === 5) this.#loseHeart();
    this.#checkHearts();
    fill(panel, { 'Work.Grilled': { visible: false } });
    this.switchProcess(Phase.Filling);
  }

  // ---- the customer is served ----

  #startPack(): void {
    const { panel, curInfo } = this;
    if (!curInfo) return;
    const { level, index } = curInfo;
    const lost = Math.min(this.reduceHp, 2);
    const coins = coinsFor(level.rewardCount[index] ?? 0, lost);
    panel.find<Animator>('Work.Main.Back')?.play('RU_Pack');
    kitchen.later(panel, 650, () => {
      const { face, voice } = reactions[lost] ?? reactions[2];
      fill(panel, {
        'UI.Role.ChatBg': { visible: true },
        'UI.Role.ChatBg.Content': { visible: true, skin: uiPicture(face) },
        'UI.Role.ChatBg.EggBox': { visible: false },
      });
      const said = level[voice][index];
      if (said) game.SoundManager.playDialogueById(said);
      if (coins) this.#pay(coins);
      kitchen.later(panel, 3100, () => this.#leave(coins));
    });
  }

  #pay(coins: number): void {
    const { panel, curMoney } = this;
    game.Utilities.coinExplosionEffect(10026, panel, { x: 312, y: 700 }, { x: 500, y: 338 }, coins);
    game.SoundManager.playEffectById(10064);
    const add = panel.find('UI.Move.Money.Add.Label') as Label;
    const { y } = add;
    kitchen.later(panel, 1100, () => {
      Object.assign(add, { text: `+${coins}`, alpha: 1 });
      tweens.to(add, { y: y - 40, alpha: 0 }, 1000, { done: () => Object.assign(add, { text: '', y, alpha: 1 }) });
      game.TimerManager.addCountdown(
        'Pannock_Money',
        1000,
        (left) => fill(panel, { 'UI.Move.Money.Bg.Label': String(curMoney + Math.round(coins * (1 - left / 1000))) }),
        undefined,
        50,
      );
    });
  }

  #leave(coins: number): void {
    const { curInfo } = this;
    if (!curInfo) return;
    fill(this.panel, { 'UI.Role.ChatBg': { visible: false } });
    this.curMoney += coins;
    const next = curInfo.index + 1;
    if (next >= curInfo.level.eggCount.length) return this.switchProcess(Phase.Result);
    this.#meet(curInfo.level, next);
    this.switchProcess(Phase.Next);
  }

  // ---- the end of a level ----

  #showResult(): void {
    const { panel } = this;
    if (!this.hp) {
      return kitchen.later(panel, 1500, () => {
        PannockMethod.initStarUI(panel, 0);
        PannockMethod.initFailUI(panel);
        this.#say(PannockMethod.initResultUIByA11y());
      });
    }
    fill(panel, { 'UI.Role': { visible: false } });
    PannockMethod.initStarUI(panel, this.hp);
    PannockMethod.initSuccessUI(panel, this.curMoney);
    this.#say(PannockMethod.initResultUIByA11y(this.curMoney));
  }

  /** The server hears of the level that was won; its answer brings the next one. */
  #endPannock(): void {
    if (this.curPlayType) return this.back();
    const level = this.#nextLevel;
    if (!level) return game.SenderService.C2S_GetProfessionStats();
    const { platformId } = game.LoginManager.getAccountInfo();
    const { serverId } = game.LoginManager.getPannockInfo();
    this.#reported = level.id;
    const report = {
      guide_id: level.id,
      currency_count: this.curMoney,
      platform_id: platformId,
      server_id: serverId,
    };
    if (level.endPlot) {
      fill(this.panel, { Dialog: { visible: false } });
      this.openOver('PlotDialog', { dialogId: level.endPlot }, { type: 0 });
    }
    game.SenderService.C2S_TutorialGuide(report);
  }

  protected override readonly answers: Hearing = {
    S2C_TutorialGuide: () => {
      this.#reported = 0;
      fill(this.panel, { Dialog: { visible: false } });
      if (this.#updateInfo() && !this.#tellStart()) this.#startReset();
    },
    S2C_GetProfessionStats: () => {
      game.PanelManager.destroyPanel('Pannock');
      game.PanelManager.openPanel('SelectCareer');
    },
  };

  // ---- what the player does ----

  /** While a pancake is made there is only one thing to do, which may have been missed. */
  override speakCurTTS(): void {
    if (this.curProcess === Phase.Eggs && !this.useEggCount) PannockMethod.sayEggs(this.curInfo?.eggCount ?? 0);
    else if (this.curProcess === Phase.FlipWait) PannockMethod.sayFlip();
    else super.speakCurTTS();
  }

  protected override readonly actions: Actions = {
    StartBtn: () => {
      fill(this.panel, { Start: { visible: false } });
      this.switchProcess(Phase.Prepare);
    },
    QueryBtn: () => this.openOver('GamePlay', [HELP], { type: this.curPlayType, plotBack: true }),
    ClickButton: () => void this.#act(),
    PlayButton: () => {
      // The Enter key taps twice at once, which lays one egg. Two taps of a finger take longer.
      const isKey = clock.now - this.lastUseEggTime < KEY_TIME;
      if (!this.#act()) this.clickAudio = isKey ? 0 : 10011;
    },
    ConfirmBtn: () => {
      if (this.curProcess === Phase.Result) this.switchProcess(Phase.End);
    },
    AgainBtn: () => {
      if (this.#updateInfo()) this.#showStart();
    },
    // Nobody can leave before the day is over.
    BackButton: () => {},
  };

  /** Turns the pancake over, or takes it off the fire; answers whether there was something to do. */
  #act(): boolean {
    if (this.curProcess === Phase.FlipWait) this.#endFlip();
    else if (this.curProcess === Phase.Grill) this.#endGrilled();
    else return false;
    return true;
  }

  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    if (direction === Direction.Left || direction === Direction.Right) super.oneSwipeEvent(direction, speak);
    else this.curButton = undefined;
  }
}
