import { isChromium } from './chromium.ts';

/** Pictures after which the graphics card is asked again how far it is, as the question takes a while. */
const SPAN = 2;

/**
 * Tells whether the graphics card falls behind. Each further picture would then make the page wait, and with it the
 * voice and the touches.
 */
export class Pace {
  /** The end of the first picture since the last answer. */
  #end: WebGLSync | null = null;
  /** The pictures since then. */
  #drawn = 0;

  constructor(private readonly gl: WebGL2RenderingContext) {}

  get isBehind(): boolean {
    const { gl } = this;
    if (!this.#end || this.#drawn < SPAN) return false;
    if (gl.getSyncParameter(this.#end, gl.SYNC_STATUS) === gl.UNSIGNALED) return true;
    gl.deleteSync(this.#end);
    this.#end = null;
    this.#drawn = 0;
    return false;
  }

  /** A picture has been drawn. */
  note(): void {
    const { gl } = this;
    this.#drawn++;
    this.#end ??= gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
    // Other browsers begin to draw only now. Chromium would make the page wait.
    if (!isChromium) gl.flush();
  }
}
