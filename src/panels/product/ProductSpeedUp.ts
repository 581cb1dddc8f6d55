import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import { PRODUCING } from '../../rules/production.ts';
import type { Timer } from '../../rules/speedUp.ts';
import { SpeedUpMethod } from '../common/SpeedUpMethod.ts';
import type { Actions } from '../Panel.ts';
import { Cost } from '../shared/costArgs.ts';
import { SpeedUpBox } from '../shared/SpeedUpBox.ts';
import { speedUp } from '../shared/speedUp.ts';
import { type Line, productName, productRow } from './productionLine.ts';

/** The parts of the panel that the box uses. */
interface Owner extends PanelControl {
  /** The line whose product is sped up. */
  readonly line: Line;
  openSpeedUp(): void;
  closeBox(): void;
}

/** Speeds up the product of a line. In the box the player chooses how many items to spend. */
export class ProductSpeedUp {
  readonly #ctrl: Owner;
  readonly #box: SpeedUpBox;
  /** Added to the panel's actions. */
  readonly actions: Actions;
  /** The player has chosen not to be asked again. */
  #remembers = false;

  constructor(ctrl: Owner) {
    this.#ctrl = ctrl;
    this.#box = new SpeedUpBox(ctrl, (count) => this.#send(count));
    this.actions = { ...this.#box.actions, SelectBtn: () => this.#remember(!this.#remembers) };
  }

  /** Asks how much to spend, unless the player has chosen not to be asked. */
  ask(): void {
    const { line } = this.#ctrl;
    const [item] = line.queue;
    if (item?.state !== PRODUCING) return this.#ctrl.refuse('');
    const sendMost = () => this.#ctrl.isSureToPay() && this.#send(SpeedUpMethod.getSpeedUpMaxCount(line.left(item)));
    speedUp(this.#ctrl, {
      timer: line.timer(item),
      name: productName(productRow(item.productId)),
      spend: () => (line.building.isSpeedUp ? sendMost() : this.#ctrl.openSpeedUp()),
      cost: [Cost.Production, [line.building.id, item.id, line.id]],
    });
  }

  // ---- the box ----

  open(): void {
    this.#remember(false);
    this.#box.open(
      () => this.#timer,
      () => this.#ctrl.closeBox(),
    );
  }

  /** Called when the box closes. */
  end(): void {
    this.#box.end();
  }

  /** Called when the server has answered. */
  answer(): void {
    if (this.#box.isOpen && this.#remembers)
      game.SceneManager.chanageBuildingSpeedUpState(this.#ctrl.line.building.id, true);
  }

  /** Milliseconds until the product is finished; 0 when there is nothing to speed up. */
  get left(): number {
    return this.#box.left;
  }

  /** The items to spend. */
  get count(): number {
    return this.#box.count;
  }

  /** Returns whether the swipe changed the count. */
  swipe(direction: Direction, fingers: 1 | 2): boolean {
    return this.#box.swipe(direction, fingers);
  }

  /** The product may change while the box is open, so it is looked up each time. */
  get #timer(): Timer | undefined {
    const { line } = this.#ctrl;
    const [item] = line.queue;
    return item?.state === PRODUCING ? line.timer(item) : undefined;
  }

  #remember(remembers: boolean): void {
    this.#remembers = remembers;
    fill(this.#ctrl.panel, { 'SpeedUp.SelectBox.Image': { visible: remembers } });
  }

  #send(count: number): void {
    const { line } = this.#ctrl;
    game.SenderService.C2S_SpeedUpProduction({
      building_seq_id: line.building.id,
      produce_seq_id: line.queue[0]?.id,
      count,
      use_currency: false,
      produce_line_id: line.id,
    });
  }
}
