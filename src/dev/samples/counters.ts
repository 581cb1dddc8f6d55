import { type Label, Script, stage, type Touch } from '../../engine/index.ts';

/** Shows how far a finger has travelled, not how far it has come. */
export class SwipeDetector3 extends Script {
  #total = 0;
  #last?: { readonly x: number; readonly y: number };

  override enable(): void {
    stage.on('press', this.#press, this);
    stage.on('move', this.#move, this);
    stage.on('release', this.#release, this);
  }

  override disable(): void {
    stage.offAll(this);
  }

  #press({ x, y }: Touch): void {
    this.#total = 0;
    this.#last = { x, y };
    this.#show('0');
  }

  #move({ x, y }: Touch): void {
    if (!this.#last) return;
    this.#total += Math.hypot(x - this.#last.x, y - this.#last.y);
    this.#last = { x, y };
    this.#show(this.#total.toFixed(1));
  }

  #release(): void {
    if (this.#last) console.log('最终滑动距离:', this.#total);
    this.#last = undefined;
  }

  #show(distance: string): void {
    const label = this.node.child('Label_1') as Label | undefined;
    if (label) label.text = `移动距离: ${distance}px`;
  }
}

/** Counts every press, wherever it lands. */
export class ClickCounter2 extends Script {
  #count = 0;

  override awake(): void {
    this.#show();
  }

  override enable(): void {
    stage.on('press', this.#press, this);
  }

  override disable(): void {
    stage.offAll(this);
  }

  #press(): void {
    this.#count += 1;
    this.#show();
  }

  #show(): void {
    const label = this.node.child('Label') as Label | undefined;
    if (label) label.text = `点击次数: ${this.#count}`;
  }
}
