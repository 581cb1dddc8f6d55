import { isChromium } from './chromium.ts';

/** Frames after which the graphics card is asked again how far it is, as the question takes a while. */
const SPAN = 2;

/**
 * Tells whether the graphics card falls behind. Each further frame would then block the page, and with it the voice and
 * the touches.
 */
export class Pace {
  /** Set after the first frame since the last answer. */
  #end: WebGLSync | null = null;
  /** The frames since then. */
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

  /** A frame has been drawn. */
  note(): void {
    const { gl } = this;
    this.#drawn++;
    this.#end ??= gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
    // Other browsers begin to draw only now. In Chromium this would block the page.
    if (!isChromium) gl.flush();
  }
}
