import { game } from '../../core/game.ts';
import { Sound } from '../../core/named.gen.ts';
import { clock } from '../../engine/index.ts';
import { type Actions, Panel } from '../Panel.ts';
import { PrivilegeDailyMethod } from './PrivilegeDailyMethod.ts';

const GLOW = 'PrivilegeDailyCtrl_ImageRotation';
const COUNTDOWN = 'PrivilegeDailyCtrl_CountDown';

/** Milliseconds that the chest takes to open. */
const OPENING = 1000;

/** Seconds until the last of the cards ends. */
const cardsEndIn = (): number =>
  Math.max(0, ...game.ActivityManager.getPrivilegeInfo().map((card) => card.expired_time - now()));
const now = (): number => game.ServerTimeManager.serverTime / 1000;

/** Offers today's gift of the privilege cards. */
export class PrivilegeDailyCtrl extends Panel<'PrivilegeDaily'> {
  #isClaiming = false;

  protected override readonly isTimed = true;
  protected override readonly levels = [() => PrivilegeDailyMethod.initGiftByA11y(cardsEndIn())];

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#isClaiming = false;
    if (cardsEndIn() < 1) return this.back();
    PrivilegeDailyMethod.initUI(this.panel);
    game.TimerManager.addInterval(this.own(GLOW), 200, () => PrivilegeDailyMethod.turnGlow(this.panel));
    const draw = (left: number) => PrivilegeDailyMethod.drawTime(this.panel, Math.floor(left / 1000));
    game.TimerManager.addCountdown(
      this.own(COUNTDOWN),
      cardsEndIn() * 1000,
      draw,
      () => this.#isClaiming || this.back(),
    );
    this.enterAloud(1, 0);
  }

  override get isSteady(): boolean {
    return true;
  }

  protected override readonly actions: Actions = { CloseButton: () => this.#claim() };

  /** A player who leaves before the chest is open gets the gift, too. */
  #claim(): void {
    if (this.#isClaiming) return;
    this.#isClaiming = true;
    this.clickAudio = Sound.chestOpens;
    PrivilegeDailyMethod.openChest(this.panel);
    clock.after(OPENING, () => {
      const { C2S_ReceivePrivilegeReward: claim } = game.SenderService;
      if (this.#isClaiming) this.backFor(claim);
      else claim();
    });
  }
}
