import type { PanelControl } from '../../core/PanelControl.ts';

/** Counts the presses on a panel, anywhere on it. */
export class ClickCounter<C extends PanelControl = PanelControl> {
  clickCount = 0;

  constructor(
    private readonly ctrl: C,
    private readonly callback: (ctrl: C, count: number) => void,
  ) {}

  addListener(): void {
    this.reset();
    this.ctrl.panel.on('press', this.#press, this);
  }

  removeListener(): void {
    this.ctrl.panel.off('press', this.#press, this);
  }

  reset(): void {
    this.clickCount = 0;
  }

  #press(): void {
    this.clickCount++;
    this.callback(this.ctrl, this.clickCount);
  }
}
