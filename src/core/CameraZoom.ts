import { ease, type Node, stage, tweens } from '../engine/index.ts';
import { game } from './game.ts';
import { Sound } from './named.gen.ts';

/** Moves the panel layer until one node of it fills the view, and back. */
export class CameraZoom {
  readonly #canvas = game.Main.canvas;
  readonly #scale = this.#canvas.scale.x;
  #isZooming = false;

  /** Ignored while it moves. */
  zoomToTarget(node: Node | undefined, factor = 2, ms = 500, done?: () => void): void {
    if (this.#isZooming || !node || node.destroyed) return;
    this.#isZooming = true;
    const middle = node.toStage(node.width / 2, node.height / 2);
    const target = this.#canvas.fromStage(middle.x, middle.y);
    const scale = this.#scale * factor;
    const view = {
      x: stage.width / 2 - target.x * scale,
      y: stage.height / 2 - target.y * scale,
      scale: { x: scale, y: scale },
    };
    game.SoundManager.playEffectById(Sound.zoomIn);
    tweens.stop(this.#canvas);
    tweens.to(this.#canvas, view, ms, {
      ease: ease.Sinusoidal.InOut,
      done: () => {
        this.#isZooming = false;
        done?.();
      },
    });
  }

  resetCameraImmediate(): void {
    tweens.stop(this.#canvas);
    this.#canvas.scale.set(this.#scale);
    this.#canvas.layout = { centerX: 0, centerY: 0 };
    this.#isZooming = false;
  }

  destroy(): void {
    tweens.stop(this.#canvas);
  }
}
