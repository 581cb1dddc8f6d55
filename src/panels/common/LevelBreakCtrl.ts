import type { Node } from '../../engine/index.ts';
import { CelebrationCtrl } from './CelebrationCtrl.ts';
import { LevelBreakMethod } from './LevelBreakMethod.ts';

/** Celebrates the role's next stage, and the levels that it opens. */
export class LevelBreakCtrl extends CelebrationCtrl<'LevelBreak'> {
  protected override readonly shower = {
    task: 'LevelBreak_StarLoop',
    every: 1000,
    first: 1,
    flight: ({ width, height }: Node) => ({ x: width / 2, y: height - 30, from: Math.PI, reach: 300, ms: 2000 }),
  };

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    LevelBreakMethod.initUI(this.panel);
    this.curButtonList = LevelBreakMethod.initFirstListByA11y();
    this.firstTTS();
  }

  protected override closed(): void {
    LevelBreakMethod.stopLight(this.panel);
  }

  override oneTouchEvent(node: Node): void {
    super.oneTouchEvent(node);
    this.focusFound(node, 'RepeatBtn');
  }
}
