import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import { PRODUCING } from '../../rules/production.ts';
import { SpeedUpMethod } from '../common/SpeedUpMethod.ts';
import { Cost } from '../shared/costArgs.ts';
import { SpeedUpBox } from '../shared/SpeedUpBox.ts';
import { speedUp } from '../shared/speedUp.ts';
import type { ProductPanel } from './ProductPanel.ts';
import { productName, productRow } from './productionLine.ts';

/** Speeds up the product of a line. In the box the player chooses how many items to spend. */
export class ProductSpeedUp extends SpeedUpBox {
  /** The player has chosen not to be asked again. */
  #remembers = false;
  /** The line for which sand was spent last. */
  #hurried = 0;

  constructor(private readonly product: ProductPanel) {
    super(product, (count) => this.#send(count));
  }

  /** Asks how much to spend, unless the player has chosen not to be asked. */
  ask(): void {
    const { line } = this.product;
    const [item] = line.queue;
    if (item?.state !== PRODUCING) return this.product.refuse('');
    const sendMost = () => this.product.isSureToPay() && this.#send(SpeedUpMethod.getSpeedUpMaxCount(line.left(item)));
    speedUp(this.product, {
      timer: line.timer(item),
      name: productName(productRow(item.productId)),
      spend: () => (line.building.isSpeedUp ? sendMost() : this.product.openSpeedUp()),
      cost: [Cost.Production, [line.building.id, item.id, line.id]],
    });
  }

  /** Opens the box. The product may change meanwhile, so it is looked up each time. */
  begin(): void {
    const timer = () => {
      const { line } = this.product;
      const [item] = line.queue;
      return item?.state === PRODUCING ? line.timer(item) : undefined;
    };
    this.remember(false);
    this.open(timer, () => this.product.closeBox());
  }

  remember(remembers = !this.#remembers): void {
    this.#remembers = remembers;
    fill(this.product.panel, { 'SpeedUp.SelectBox.Image': { visible: remembers } });
  }

  /** Called when the server has answered. Returns whether the box is still open for the same line. */
  answer(): boolean {
    const { line } = this.product;
    const isHere = this.isOpen && line.id === this.#hurried;
    if (isHere && this.#remembers) game.SceneManager.chanageBuildingSpeedUpState(line.building.id, true);
    return isHere;
  }

  #send(count: number): void {
    const { line } = this.product;
    this.#hurried = line.id;
    game.SenderService.C2S_SpeedUpProduction({
      building_seq_id: line.building.id,
      produce_seq_id: line.queue[0]?.id,
      count,
      use_currency: false,
      produce_line_id: line.id,
    });
  }
}
