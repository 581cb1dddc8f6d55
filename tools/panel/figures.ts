import type { SKRSContext2D } from '@napi-rs/canvas';
import { type CanvasRenderer, canvasUtils, ExtensionType, extensions, type InstructionSet } from 'pixi.js';
import type { FigureView } from '../../src/engine/figure.ts';

/** Draws figures on a canvas, picture by picture. */
class FiguresOnCanvas {
  static extension = { type: [ExtensionType.CanvasPipes], name: 'figure' } as const;

  constructor(private readonly renderer: CanvasRenderer<never>) {}

  addRenderable(figure: FigureView, instructions: InstructionSet): void {
    this.renderer.renderPipes.batch.break(instructions);
    instructions.add(figure);
  }

  updateRenderable(): void {}

  validateRenderable(): boolean {
    return false;
  }

  execute({ parts, pose, groupTransform, groupAlpha }: FigureView): void {
    const { canvasContext } = this.renderer;
    const context = canvasContext.activeContext as unknown as SKRSContext2D;
    context.save();
    for (const { texture, slots, first, alpha } of parts)
      for (let at = 8 * first; at < 8 * (first + slots.length); at += 8) {
        canvasContext.setContextTransform(groupTransform, false);
        context.globalAlpha = groupAlpha * alpha;
        // Three corners determine where the picture is, and where it is on its page.
        const [x0 = 0, y0 = 0, x1 = 0, y1 = 0, x2 = 0, y2 = 0] = pose.corners.subarray(at);
        const { width, height } = texture;
        const [u0 = 0, v0 = 0, u1 = 0, v1 = 0, u2 = 0, v2 = 0] = Array.from(
          pose.uvs.subarray(at, at + 6),
          (share, i) => share * (i % 2 ? height : width),
        );
        const area = (u1 - u0) * (v2 - v0) - (u2 - u0) * (v1 - v0);
        if (!area) continue;
        const along = (p0: number, p1: number, p2: number) =>
          [
            ((p1 - p0) * (v2 - v0) - (p2 - p0) * (v1 - v0)) / area,
            ((p2 - p0) * (u1 - u0) - (p1 - p0) * (u2 - u0)) / area,
          ] as const;
        const [[a, c], [b, d]] = [along(x0, x1, x2), along(y0, y1, y2)];
        context.transform(a, b, c, d, x0 - a * u0 - c * v0, y0 - b * u0 - d * v0);
        const place = [Math.min(u0, u2), Math.min(v0, v2), Math.abs(u2 - u0), Math.abs(v2 - v0)] as const;
        context.drawImage(canvasUtils.getCanvasSource(texture) as never, ...place, ...place);
      }
    context.restore();
  }
}

extensions.add(FiguresOnCanvas);
