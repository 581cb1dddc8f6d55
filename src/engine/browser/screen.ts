import { GlLimitsSystem, type TextureSource, Ticker, WebGLRenderer } from 'pixi.js';
// The page's security policy forbids code that is made at run time.
import 'pixi.js/unsafe-eval';
import 'pixi.js/graphics';
import 'pixi.js/text';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/filters';
import { clock } from '../clock.ts';
import { commonFilters } from '../effects.ts';
import { frames, UNSTEADY } from '../frames.ts';
import { Node } from '../node.ts';
import { drawKept, hasChanged, resting, shiftCopies, skipHidden, texturesOn } from '../pixiInternals.ts';
import { stage } from '../stage.ts';
import { Pace } from './pace.ts';
import { useSheets } from './sheet.ts';
import './upload.ts';

/**
 * A frame without a change is drawn after this many milliseconds all the same, so that the renderer keeps its memory.
 */
const REST = 1000;

/** How often the memory of the graphics card is checked, in milliseconds. */
const PAUSE = 300;

/**
 * Textures in one draw call. The graphics card compiles a shader for this many, and some cards do so again for each
 * mixture of their kinds: with sixteen, the most that PixiJS would take, the picture froze for a second.
 */
const TEXTURES = 4;

// PixiJS itself would try how many the card takes, and never end if the card is lost meanwhile.
GlLimitsSystem.prototype.contextChange = function (): void {
  this.maxBatchableTextures = TEXTURES;
};

/**
 * Large pictures that are drawn small come from their mipmaps, or their edges would be rough. Without this bias all
 * others would, too, and look soft.
 */
const SHARPER = -0.5;
shiftCopies(TEXTURES, SHARPER);

skipHidden();

/** Milliseconds in which a phone that has taken the graphics card away gives it back, if it does so at all. */
const PATIENCE = 5000;

/** Pixels that a phone's graphics card keeps without trouble; each takes four bytes. */
const ROOM = 29e6;

/** The pixels of a texture with its mipmaps. */
const pixelsOf = ({ pixelWidth, pixelHeight, mipLevelCount }: TextureSource): number =>
  pixelWidth * pixelHeight * (mipLevelCount > 1 ? 4 / 3 : 1);

/**
 * Draws the stage on a canvas at its size on the page. `failed` is called when it can't, perhaps only for a while.
 * Returns a function for the pixels per unit of the stage.
 */
export async function openScreen(canvas: HTMLCanvasElement, failed: () => void): Promise<() => number> {
  // The stage's clock runs everything; these tickers would request frames of their own.
  Ticker.shared.autoStart = false;
  Ticker.system.autoStart = false;

  let scale = 1;
  /** The screen's pixels for each of the page. */
  let fineness = devicePixelRatio;
  /** Returns the resolution: a pixel for each unit on phones, and never more than the screen has. */
  function measure(): number {
    scale = stage.fit(canvas.clientWidth, canvas.clientHeight);
    fineness = devicePixelRatio;
    return Math.min(1, scale * fineness);
  }
  const renderer = await openRenderer(canvas, measure());
  if (!renderer) {
    // A group keeps every node that has changed until it is drawn, which here would be never.
    Node.prototype.enableRenderGroup = () => {};
    failed();
  }
  const pace = renderer && new Pace(renderer.gl);

  let last = 0;
  /** The time of the first frame without the graphics card. */
  let lost = 0;
  function draw(): void {
    stage.raise('draw');
    if (renderer?.context.isLost) {
      // What is first drawn now would stay invisible when the card is back.
      lost ||= last;
      if (last - lost < PATIENCE) return;
      lost = Number.POSITIVE_INFINITY;
      return failed();
    }
    lost = 0;
    renderer?.render(stage.root);
    pace?.note();
    // The renderer frees unused memory here.
    Ticker.system.update();
  }

  function resize(): void {
    const { width, height } = canvas;
    const resolution = measure();
    renderer?.resize(stage.width, stage.height, resolution);
    // A canvas with a new size is empty.
    if (canvas.width !== width || canvas.height !== height) draw();
  }
  new ResizeObserver(resize).observe(canvas);
  canvas.addEventListener('webglcontextrestored', () => drawKept(stage.root.renderGroup));

  let drawn = 0;
  let tidied = 0;
  function frame(time: number): void {
    if (time - last < frames.length - UNSTEADY) return;
    last = time;
    // The window has moved to another screen.
    if (fineness !== devicePixelRatio) resize();
    frames.tick();
    if (time - drawn < REST && !hasChanged(stage.root.renderGroup)) return;
    if (pace?.isBehind) return;
    drawn = time;
    draw();
    // Not while a panel opens, but soon after.
    if (!renderer || time - tidied < PAUSE) return;
    tidied = time;
    makeRoom(renderer);
  }
  /** The frames continue after one that fails. Needless ones would warm the phone, as each keeps the browser busy. */
  function run(time: number): void {
    try {
      frame(time);
    } finally {
      const pause = stage.isTouched ? 0 : frames.pause;
      // A frame that took long is part of the pause. Otherwise the next one would miss its turn on the screen.
      if (pause) clock.after(pause - (performance.now() - time), () => requestAnimationFrame(run));
      else requestAnimationFrame(run);
    }
  }
  requestAnimationFrame(run);
  return () => scale;
}

/** Sheets of text and the textures of filters exist on the graphics card alone: removed, they would be lost. */
const lasting: readonly unknown[] = ['text', 'unknown'];

/** Removes the pictures from the graphics card that were last seen longest ago. They return when they show again. */
function makeRoom(renderer: WebGLRenderer): void {
  const all = texturesOn(renderer);
  let taken = all.reduce((sum, one) => sum + pixelsOf(one), 0);
  if (taken <= ROOM) return;
  for (const one of resting(all, renderer)) {
    if (taken <= ROOM) return;
    if (lasting.includes(one.uploadMethodId)) continue;
    taken -= pixelsOf(one);
    one.unload();
  }
}

/** Without graphics the game goes on by ear. */
async function openRenderer(canvas: HTMLCanvasElement, resolution: number): Promise<WebGLRenderer | undefined> {
  const renderer = new WebGLRenderer<HTMLCanvasElement>();
  // The canvas gets its size at once, because changing it later takes as long as making a new one.
  const { width, height } = stage;
  try {
    await renderer.init({
      canvas,
      width,
      height,
      resolution,
      antialias: true,
      // The page shows where nothing is drawn: its colour, and at first its picture.
      backgroundAlpha: 0,
      manageImports: false,
      // Otherwise pictures are removed after a minute out of sight, which slows down the next opening of their panel.
      gcMaxUnusedTime: Number.POSITIVE_INFINITY,
    });
    // Pictures and texts are uploaded with functions of WebGL 2.
    if (renderer.context.webGLVersion < 2) throw new Error('WebGL 2 is missing');
    useSheets(renderer);
    if (!renderer.context.isLost) for (const filter of commonFilters()) renderer.shader.bind(filter, true);
    return renderer;
  } catch (error) {
    console.error('The stage cannot be drawn:', error);
    return undefined;
  }
}
