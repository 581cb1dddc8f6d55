import { game } from '../../core/game.ts';
import { gently, type Node, tweens } from '../../engine/index.ts';

/** Lets a node grow and shrink between two sizes every second, until the task is removed or has another node. */
export function pulse(task: string, node: Node, small: number, large: number): void {
  game.TimerManager.removeTask(task);
  game.TimerManager.addInterval(task, 1000, () => {
    node.scale.set(small);
    tweens.chain(node, [
      [{ scale: { x: large, y: large } }, 500, gently],
      [{ scale: { x: small, y: small } }, 500, gently],
    ]);
  });
}
