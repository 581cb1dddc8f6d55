import { isChromium } from './chromium.ts';

/** Pictures that may wait for the graphics card. */
const MOST = 2;

/**
 * Tells whether the graphics card falls behind. Each further picture would then make the page wait, and with it the
 * voice and the touches.
 */
export class Pace {
  #drawn: WebGLSync[] = [];

  constructor(private readonly gl: WebGL2RenderingContext) {}

  get isBehind(): boolean {
    const { gl } = this;
    const [first] = this.#drawn;
    if (!first || this.#drawn.length < MOST) return false;
    if (gl.getSyncParameter(first, gl.SYNC_STATUS) === gl.UNSIGNALED) return true;
    gl.deleteSync(first);
    this.#drawn.shift();
    return false;
  }

  /** A picture has been drawn. */
  note(): void {
    const { gl } = this;
    const end = gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
    // Other browsers begin to draw only now. Chromium would make the page wait.
    if (!isChromium) gl.flush();
    if (end) this.#drawn.push(end);
  }
}
