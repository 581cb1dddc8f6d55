import { Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { type Actions, Panel } from '../Panel.ts';
import { leaveFor } from '../shared/routes.ts';
import { FunctionOpenMethod } from './FunctionOpenMethod.ts';

const COUNTDOWN = 'FunctionOpenCtrl_LimitLotteryCountdown';

/** The pages: the features that a new level opens, and a limited lottery. */
const FEATURES = 1;
const LOTTERY = 2;

/** The lottery comes with a building instead of a level. */
const BUILDING = -1;

type Opening = readonly [type: typeof FEATURES | typeof LOTTERY, level: number, lottery?: number];

/** Announces the features of a new level, of the player or of a building. */
export class FunctionOpenCtrl extends Panel<'FunctionOpen'> {
  override isUnasked = true;
  openType: Opening[0] = FEATURES;
  level = 0;
  /** The lottery that a building has brought. */
  activeId = 0;
  /** The server's time when the announcement was opened. */
  startTime = 0;

  /** After the return from another panel there are no new arguments. */
  override onOpen(openArgs?: Opening): void {
    super.onOpen(openArgs);
    if (openArgs) {
      this.startTime = game.ServerTimeManager.serverTime;
      [this.openType, this.level, this.activeId = 0] = openArgs;
    }
    game.TipsManager.holdGains();
    if (this.openType === FEATURES) this.#showFeatures();
    else this.#showLottery();
  }

  /** An announcement doesn't change, and is made only once. */
  override renew(): void {}

  protected override closed(): void {
    game.TipsManager.showHeldGains();
  }

  #showFeatures(): void {
    FunctionOpenMethod.initFunctionUI(this.panel, this.level);
    this.curButtonList = FunctionOpenMethod.initFunctionListByA11y(this.level);
    this.speakCurTTS();
  }

  #showLottery(): void {
    this.openType = LOTTERY;
    const lottery = this.#lottery;
    if (!lottery) return;
    FunctionOpenMethod.initLotteryUI(this.panel, lottery);
    const countdown = this.own(COUNTDOWN);
    if (lottery.lotteryTime > 0)
      game.TimerManager.addCountdown(countdown, lottery.lotteryTime * 1000, (left) =>
        FunctionOpenMethod.drawTime(this.panel, left),
      );
    this.curButtonList = FunctionOpenMethod.initLotteryListByA11y(lottery);
    game.TTSManager.lockTTS(Say.newBasketsHere, () => this.speakCurTTS());
  }

  /** The lottery of the building, or else the first one of the level. */
  get #lottery() {
    const { JsonTool } = game;
    const id =
      this.level === BUILDING ? this.activeId : JsonTool.getExcelData('RoleLevelCfg', this.level)?.limitlotteryId[0];
    return id ? JsonTool.getExcelData('LimitLottery', id) : undefined;
  }

  protected override readonly actions: Actions = {
    OpenLimitLotteryBtn: () => this.#goToLottery(),
    BackButton: () => {
      if (this.openType === FEATURES && this.#lottery) this.#showLottery();
      else this.back();
    },
  };

  #goToLottery(): void {
    const open = game.LotteryManager.getAvailableLimitLotteryList();
    const { id, lotteryTime: time = 0 } = this.#lottery ?? {};
    const isOver = time !== -1 && this.startTime + time * 1000 <= game.ServerTimeManager.serverTime;
    const place = open.findIndex((lottery) => lottery.id === id);
    if (open.length && !isOver) {
      const wanted = place < 0 ? open.length - 1 : place;
      if (this.parent?.name !== 'RewardDialog') return leaveFor('LimitLottery', wanted);
      // The reward that came with the level is said on the way back.
      leaveFor('RewardDialog');
      return game.PanelManager.openPanel('LimitLottery', wanted, 'RewardDialog');
    }
    if (open.length) return this.refuse(text(Show.announcedDrawOver), spoken(Say.announcedDrawOver));
    game.TipsManager.showTip(Show.announcedDrawOver);
    game.TTSManager.lockTTS(Say.announcedDrawOver, () => game.PanelManager.closePanelAndOpenParent(this));
    this.clickAudio = Sound.refused;
  }

  /** The announcement doesn't lead to the main screen. Only the lottery is repeated. */
  override oneSwipeEvent(direction: Direction, speak = true): void {
    const isRepeated = isSideways(direction) && this.openType === LOTTERY;
    if (direction === Direction.Up || isRepeated) super.oneSwipeEvent(direction, speak);
    else this.refuseSwipe();
  }

  /** All nodes belong to the only entry, except the way back from the lottery. */
  protected override entryAt({ name }: Node): string {
    return name === 'BackButton' ? name : (this.curButtonList[0]?.gameObj.name ?? '');
  }
}
