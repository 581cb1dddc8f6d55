import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { errorText } from '../../core/words.ts';
import { tweens } from '../../engine/index.ts';
import type { Requests } from '../../net/proto.gen.ts';
import type { Actions, Hearing } from '../Panel.ts';
import { type Level, PannockMethod } from './PannockMethod.ts';
import { PannockPan, Phase } from './PannockPan.ts';
import { serve } from './pannockCounter.ts';
import * as kitchen from './pannockKitchen.ts';

interface PannockArgs {
  /** 0 the story of a new player, 1 a game without a story. */
  readonly type?: 0 | 1;
  /** The player returns from a story or a help page, so the story isn't told again. */
  readonly plotBack?: boolean;
}

const REPLAY_LEVEL = 101;
const HELP = 9002;
/** Milliseconds. */
const UNVEILING = 400;
const MUSIC = { stall: Sound.stallMusic, town: Sound.townMusic } as const;

/** The first days of a new player: pancakes at a street stall, one customer after the other. */
export class PannockCtrl extends PannockPan {
  protected override readonly deadEnds = [Direction.Up, Direction.Down];

  curPlayType: 0 | 1 = 0;
  curMoney = 0;
  /** Doubles with each level that is lost. Otherwise slow hands would never get past the third one. */
  #slowness = 1;
  /** The report of a finished level, until the server has answered. */
  #report?: Requests['C2S_TutorialGuide'];

  override onOpen(openArgs?: PannockArgs): void {
    super.onOpen(openArgs);
    this.curPlayType = openArgs?.type ?? this.curPlayType;
    PannockMethod.initOtherUI(this.panel);
    PannockMethod.startHand(this.panel);
    // The report is still on its way. Its answer leads on.
    if (this.#report && this.#report.guide_id > game.LoginManager.getPannockInfo().guideId) {
      fill(this.panel, { Dialog: { visible: false } });
      return this.renew();
    }
    this.#report = undefined;
    if (this.#nextLevel) {
      game.SoundManager.playBGM(MUSIC.stall);
      this.#init(openArgs);
    } else if (this.curPlayType) console.warn(`PannockLevel has no row ${REPLAY_LEVEL}`);
    else game.SenderService.C2S_GetProfessionStats();
  }

  override get isSteady(): boolean {
    return true;
  }

  protected override closed(): void {
    super.closed();
    game.SoundManager.playBGM(MUSIC.town);
    this.curMoney = 0;
  }

  /** The player's last step may have been lost with the connection. */
  override renew(): void {
    if (this.#report) game.SenderService.C2S_TutorialGuide(this.#report);
    else if (!this.curPlayType && !this.#nextLevel) game.SenderService.C2S_GetProfessionStats();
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
    // The connection ended before the server knew of the result.
    if (!this.curPlayType && game.LoginManager.getPannockInfo().won !== undefined) {
      fill(this.panel, { Start: { visible: false }, 'UI.Move.FrameDay': { visible: false } });
      return this.switchProcess(Phase.Result);
    }
    if (!openArgs?.plotBack && this.#tellStart(openArgs)) return;
    this.#showStart();
  }

  /** Tells the story before the level. Returns whether there is one. */
  #tellStart(openArgs?: PannockArgs): boolean {
    const { panel } = this;
    const dialogId = this.curInfo?.level.startPlot;
    if (!dialogId) return false;
    const hidden = { visible: false };
    fill(panel, { Start: hidden, 'UI.Role': hidden, 'UI.Move.FrameDay': hidden, Mask: { visible: true } });
    const curtain = panel.find('Mask');
    // Behind the speaker, the stall comes into sight little by little.
    const done = () => Object.assign(curtain, { visible: false, alpha: 1 });
    const initOverCB = () => panel.destroyed || tweens.to(curtain, { alpha: 0 }, UNVEILING, { done });
    this.openOver('PlotDialog', { dialogId, initOverCB }, { type: this.curPlayType, ...openArgs, plotBack: true });
    return true;
  }

  /** Reads the level and its first customer. False after the last level. */
  #updateInfo(): boolean {
    const level = this.#nextLevel;
    const { money, won = money } = game.LoginManager.getPannockInfo();
    this.curMoney = this.curPlayType ? 0 : won;
    fill(this.panel, {
      // Baking once more pays nothing.
      'UI.Move.Money': { visible: !this.curPlayType },
      'UI.Move.Money.Bg.Label': String(this.curMoney),
      'UI.Move.Money.Add.Label': '',
    });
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
    this.curInfo = { level, index, eggCount: level.eggCount[index] ?? 1, slowness: this.#slowness };
    this.reduceHp = 0;
  }

  #showStart(): void {
    const { curInfo, panel } = this;
    if (!curInfo) return;
    fill(panel, { Mask: { visible: false } });
    PannockMethod.initStartUI(panel, curInfo);
    this.#say(PannockMethod.initStartUIByA11y(curInfo));
    this.startReset();
  }

  #say(list: ReturnType<typeof PannockMethod.initPlayUIByA11y>): void {
    this.forgetAll();
    this.curButtonList = list;
    this.speakCurTTS();
  }

  // ---- the customer is served ----

  protected override serve(): void {
    const { panel, curInfo, reduceHp, curMoney } = this;
    if (curInfo) serve(panel, curInfo, reduceHp, curMoney, (coins) => this.#leave(coins));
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

  protected override showResult(): void {
    const { curInfo, panel } = this;
    if (!this.hp || !curInfo) {
      // By ear the reason is heard to its end.
      return kitchen.later(panel, 1500, () => game.TTSManager.whenQuiet(this, () => this.#showFailure()));
    }
    if (!this.curPlayType) game.LoginManager.winPannock(this.curMoney);
    fill(panel, { 'UI.Role': { visible: false } });
    PannockMethod.initStarUI(panel, this.hp);
    PannockMethod.initSuccessUI(panel, curInfo, this.curMoney);
    this.#say(PannockMethod.initResultUIByA11y(this.curMoney));
  }

  #showFailure(): void {
    const { panel } = this;
    if (panel.destroyed) return;
    PannockMethod.initStarUI(panel, 0);
    PannockMethod.initFailUI(panel);
    this.#say(PannockMethod.initResultUIByA11y());
  }

  /** Reports a level that was won. The answer brings the next one. */
  protected override endPannock(): void {
    if (this.curPlayType) return this.back();
    const level = this.#nextLevel;
    if (!level) return game.SenderService.C2S_GetProfessionStats();
    const { platformId } = game.LoginManager.getAccountInfo();
    const { serverId } = game.LoginManager.getPannockInfo();
    this.#report = {
      guide_id: level.id,
      currency_count: this.curMoney,
      platform_id: platformId,
      server_id: serverId,
    };
    if (level.endPlot) {
      fill(this.panel, { Dialog: { visible: false } });
      this.openOver('PlotDialog', { dialogId: level.endPlot }, { type: 0 });
    }
    game.SenderService.C2S_TutorialGuide(this.#report);
  }

  protected override readonly answers: Hearing = {
    // After a loss of the connection the town's music plays.
    S2C_EnterGameResponse: () => game.SoundManager.playBGM(MUSIC.stall, false),
    S2C_TutorialGuide: () => {
      if (!this.#report) return;
      this.#report = undefined;
      fill(this.panel, { Dialog: { visible: false } });
      if (this.#updateInfo() && !this.#tellStart()) this.startReset();
    },
    // The player can confirm the result once more.
    refused: (isTold) => {
      if (this.curProcess !== Phase.End || (!this.#report && this.#nextLevel)) return;
      this.curProcess = Phase.Result;
      fill(this.panel, { Dialog: { visible: true } });
      if (!isTold) this.refuse(errorText());
    },
    S2C_GetProfessionStats: () => {
      game.PanelManager.destroyPanel('Pannock');
      game.PanelManager.openPanel('SelectCareer');
    },
  };

  protected override readonly actions: Actions = {
    StartBtn: () => {
      fill(this.panel, { Start: { visible: false } });
      this.switchProcess(Phase.Prepare);
    },
    QueryBtn: () => this.openOver('GamePlay', [HELP], { type: this.curPlayType, plotBack: true }),
    ClickButton: () => {
      // The pancake comes off the fire as the finger lands, not here.
      if (this.curProcess === Phase.FlipWait) this.act();
    },
    PlayButton: () => {
      // Eggs that follow each other quickly are a double tap, too.
      const laysEggs = this.curProcess === Phase.Eggs && this.useEggCount > 0;
      if (!this.act()) this.clickAudio = laysEggs ? 0 : Sound.refused;
    },
    ConfirmBtn: () => {
      if (this.curProcess === Phase.Result) this.switchProcess(Phase.End);
    },
    AgainBtn: () => {
      this.#slowness *= 2;
      if (this.#updateInfo()) this.#showStart();
    },
    // The way back opens only at the end of the day.
    BackButton: () => {},
  };
}
