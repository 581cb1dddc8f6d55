import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Skeleton } from '../../engine/index.ts';

const TASK = 'SchoolCtrl_Mascot';

/** An animation of the mascot, with its length in milliseconds. */
interface Act {
  /** A row of "ResourceSpine". */
  readonly figure: number;
  readonly animation: string;
  readonly size: number;
  readonly rate: number;
  readonly time: number;
}

/** The mascot cheers or consoles the player. Meanwhile input is locked. */
export class Mascot {
  #isPlaying = false;

  get isPlaying(): boolean {
    return this.#isPlaying;
  }

  constructor(private readonly ctrl: PanelControl) {}

  play({ figure, animation, size, rate, time }: Act, done: () => void): void {
    const { url = '' } = game.JsonTool.getExcelData('ResourceSpine', figure) ?? {};
    const node = this.ctrl.panel.find('Monkey') as Skeleton;
    this.end();
    this.#isPlaying = true;
    game.Utilities.lockOperation(true);
    fill(this.ctrl.panel, { Bg: { zOrder: 39 }, Monkey: { zOrder: 40, scale: { x: size, y: size }, rate } });
    game.AnimationManager.replaceSpine(url, node, animation);
    game.TimerManager.addTimeout(TASK, time, () => {
      this.end();
      done();
    });
  }

  /** Unlocks the input, also when the panel closes early. */
  end(): void {
    if (!this.#isPlaying) return;
    this.#isPlaying = false;
    game.TimerManager.removeTask(TASK);
    fill(this.ctrl.panel, { Monkey: { visible: false, source: '' } });
    game.Utilities.lockOperation(false);
  }
}
