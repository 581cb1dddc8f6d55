import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Show, Sound } from '../../core/named.gen.ts';
import { isWithin, type Node } from '../../engine/index.ts';
import type { CostInfo } from '../../net/proto.gen.ts';
import { type Timer, timeLeft } from '../../rules/speedUp.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { SpeedUpBox } from '../shared/SpeedUpBox.ts';
import { type SpeedUpArgs, spentText } from '../shared/speedUp.ts';
import { SpeedUpMethod } from './SpeedUpMethod.ts';

/** Asks how many speed-up items to spend. */
export class SpeedUpCtrl extends Panel<'SpeedUp'> {
  #timer: Timer = { total: 0, start: 0, skipped: 0 };
  #confirm?: (count: number) => void;
  readonly #box = new SpeedUpBox(
    this,
    (count) => this.#spend(count),
    () => this.#list(),
    'Panel_SpeedUp_Time',
  );

  override onOpen(openArgs?: SpeedUpArgs): void {
    super.onOpen(openArgs);
    if (openArgs) {
      const [total, start, skipped, confirm] = openArgs;
      this.#timer = { total, start, skipped };
      this.#confirm = confirm;
    }
    // The time may have ended while another panel was in front.
    if (timeLeft(this.#timer, game.ServerTimeManager.serverTime) <= 0) return this.back();
    if (!this.#box.isOpen)
      this.#box.open(
        () => this.#timer,
        () => this.back(),
      );
    this.firstTTS();
  }

  protected override closed(): void {
    this.#box.end();
  }

  /** Any answer to a request for speed closes the panel. */
  protected override readonly answers: Hearing = {
    S2C_BuildingSpeedUp: ({ data }) => this.#leave(data.cost_info),
    S2C_LearnSpeedUp: ({ data }) => this.#leave(data.cost_info),
    S2C_BountyTaskSpeedup: ({ data }) => {
      game.TipsManager.showTip(Show.speedingUpTask);
      this.#leave(data.cost_info);
    },
    // The answer was lost with the connection. The panel below shows the result.
    S2C_EnterGameResponse: () => this.isAsked && this.back(),
  };

  protected override readonly actions: Actions = this.#box.actions;

  #list(): void {
    this.curButtonList = SpeedUpMethod.initSpeedUpByA11y(this.#box.left, this.#box.count);
  }

  #spend(count: number): void {
    if (this.isAsked) return this.refuse('');
    this.isAsked = true;
    this.#confirm?.(count);
  }

  /** The panel below speaks on its return, so these words come after it. */
  #leave(cost: CostInfo | null): void {
    game.SoundManager.playEffectById(Sound.spedUp);
    this.back();
    game.TTSManager.TTSSpeak(spentText(cost));
  }

  /** There is only one entry, so swipes to the sides change the count. */
  protected override counts(...swipe: [Direction, 1 | 2]): boolean {
    return this.#box.swipe(...swipe);
  }

  /** All nodes in the box belong to the only entry, except the way back. */
  protected override entryAt(node: Node): string {
    return node.name !== 'BackButton' && isWithin(node, 'SpeedUp') ? 'ConfirmBtn' : node.name;
  }
}
