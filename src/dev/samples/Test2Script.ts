import { frames, Script, stage } from '../../engine/index.ts';
import { Statistics } from '../Statistics.ts';
import { ClickCounter2, SwipeDetector3 } from './counters.ts';
import { VectorChart2 } from './VectorChart2.ts';

/** Puts the samples together on one node. */
export class Test2Script extends Script {
  #statistics?: Statistics;

  override start(): void {
    this.#statistics = new Statistics();
    this.node.attach(new ClickCounter2());
    this.node.attach(new SwipeDetector3());
    stage.root.add(Object.assign(new VectorChart2(), { x: 206, y: 381 }));
  }

  override destroy(): void {
    this.#statistics?.close();
    frames.clearAll(this);
  }
}
