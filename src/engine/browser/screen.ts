import { type RenderGroup, type TextureSource, Ticker, WebGLRenderer } from 'pixi.js';
// The page's policy lets nobody make code at run time.
import 'pixi.js/unsafe-eval';
import 'pixi.js/graphics';
import 'pixi.js/text';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/filters';
import { commonFilters } from '../effects.ts';
import { frames } from '../frames.ts';
import { stage } from '../stage.ts';
import { useSheets } from './sheet.ts';
import './upload.ts';

/** Shows where nothing is drawn. */
const BACKGROUND = '#fdfbda';

/** The length of a frame, in milliseconds. */
const FRAME = 1000 / 60;

/** The screen's own frames come a little early or late, in milliseconds. */
const UNSTEADY = 6;

/** A picture in which nothing changes is drawn only so often, in milliseconds, that the renderer keeps what it needs. */
const REST = 1000;

/** Milliseconds after the last touch. Then half the frames are drawn, so that a phone stays cool in the hand. */
const CALM = 5000;

/** Milliseconds between a frame and the request for the next one, where half the frames are enough. */
const NAP = 20;

/** Pixels that a phone's graphics card keeps without trouble; each takes four bytes. */
const ROOM = 24e6;

/** Draws the stage on a canvas, as large as the canvas is on the page. Answers how many pixels a unit of the stage has. */
export async function openScreen(canvas: HTMLCanvasElement, failed: () => void): Promise<() => number> {
  // The clock of the stage runs everything; these would take frames of their own.
  Ticker.shared.autoStart = false;
  Ticker.system.autoStart = false;

  let scale = 1;
  /** Answers how finely to draw: a pixel for each unit, whatever a phone could show, and no more than the screen has. */
  function measure(): number {
    scale = stage.fit(canvas.clientWidth, canvas.clientHeight);
    return Math.min(1, scale * devicePixelRatio);
  }
  const renderer = await openRenderer(canvas, measure());
  if (!renderer) failed();

  function draw(): void {
    renderer?.render(stage.root);
    // The renderer frees unused memory on its way.
    Ticker.system.update();
  }

  new ResizeObserver(() => {
    const { width, height } = canvas;
    const resolution = measure();
    renderer?.resize(stage.width, stage.height, resolution);
    // Another size has emptied it.
    if (canvas.width !== width || canvas.height !== height) draw();
  }).observe(canvas);

  let last = 0;
  let drawn = 0;
  let tidied = 0;
  let touched = 0;
  for (const event of ['pointerdown', 'pointermove', 'wheel', 'keydown'])
    canvas.addEventListener(event, () => {
      touched = performance.now();
    });
  function frame(time: number): void {
    const length = time - touched > CALM ? 2 * FRAME : frames.length;
    const isEarly = time - last < length - UNSTEADY;
    // Before all else, so that the frames go on after one that fails.
    if (isEarly || length === FRAME) requestAnimationFrame(frame);
    else setTimeout(requestAnimationFrame, NAP, frame);
    if (isEarly) return;
    last = time;
    frames.tick();
    if (time - drawn < REST && !hasChanged(stage.root.renderGroup)) return;
    drawn = time;
    draw();
    if (!renderer || time - tidied < REST) return;
    tidied = time;
    makeRoom(renderer);
  }
  requestAnimationFrame(frame);
  return () => scale;
}

/** Takes pictures off the graphics card that have been out of sight for longest; what shows them again brings them back. */
function makeRoom({ texture, gc }: WebGLRenderer): void {
  // The list has gaps where textures were removed.
  const all = texture.managedTextures.filter((one: TextureSource | null) => one);
  let taken = all.reduce((sum, { pixelWidth, pixelHeight }) => sum + pixelWidth * pixelHeight, 0);
  if (taken <= ROOM) return;
  const resting = all.filter((one) => one.uploadMethodId === 'image' && one._gcLastUsed < gc.now);
  for (const one of resting.sort((a, b) => a._gcLastUsed - b._gcLastUsed)) {
    if (taken <= ROOM) return;
    taken -= one.pixelWidth * one.pixelHeight;
    one.unload();
  }
}

/** How PixiJS says that a display object and all above it are drawn. */
const SHOWN = 0b111;

interface Changed {
  readonly list: readonly { readonly globalDisplayStatus: number }[];
  readonly index: number;
}

/** Whether one of them is drawn: what moves unseen needs no new picture. */
function isSeen({ list, index }: Changed): boolean {
  for (let i = 0; i < index; i++) if (list[i]?.globalDisplayStatus === SHOWN) return true;
  return false;
}

/** Whether the nodes of a group look otherwise than when it was drawn. */
function hasChanged(group: RenderGroup | null): boolean {
  if (!group) return true;
  // A node in a group of its own isn't told when the group is hidden.
  if (group.root.globalDisplayStatus < SHOWN) return false;
  if (group.structureDidChange || isSeen(group.childrenRenderablesToUpdate as Changed)) return true;
  if (Object.values(group.childrenToUpdate as Record<number, Changed>).some(isSeen)) return true;
  return group.renderGroupChildren.some(hasChanged);
}

/** Without graphics the game goes on by ear. */
async function openRenderer(canvas: HTMLCanvasElement, resolution: number): Promise<WebGLRenderer | undefined> {
  const renderer = new WebGLRenderer<HTMLCanvasElement>();
  // Sized at once: a canvas that changes its size is as slow as a new one.
  const { width, height } = stage;
  try {
    await renderer.init({
      canvas,
      width,
      height,
      resolution,
      antialias: true,
      background: BACKGROUND,
      manageImports: false,
    });
    useSheets(renderer);
    for (const filter of commonFilters()) renderer.shader.bind(filter, true);
    return renderer;
  } catch (error) {
    console.error('The stage cannot be drawn:', error);
    return undefined;
  }
}
