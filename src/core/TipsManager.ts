import { ease, Label, type Node, type Point, stage, tweens } from '../engine/index.ts';
import { game } from './game.ts';
import { Say, type Show } from './named.gen.ts';
import { PrefabsConfig } from './resourceLists.ts';
import { spoken } from './words.ts';

/** The distance between two toasts. */
const SPACING = 10;

/** The space that a plate has around its text, and its height for a single line. */
const AROUND = 72;
const LINE = 60;

/** Milliseconds that a text stays before it fades: at least, and for each unit of its length, as all must be read. */
const STAY = { least: 1000, each: 4 } as const;

/** Distances of gains from the finger, which hides what is under it, from the sides, and from the purse at the top. */
const AWAY = { finger: 60, side: 12, top: 200 } as const;

const colors = ['#fff7e2', '#d9791b', '#c0beb9', '#85e4ea', '#fed73d'];

/** Short texts that appear, push the earlier ones up and fade away. */
export class TipsManager {
  /** How much higher texts stay than usual, so that they cover no buttons of a screen. */
  lift = 0;
  /** On screen, the oldest first. */
  #tips: Node[] = [];
  /** The one that asks the player to wait. */
  #wait?: Node;
  /** The gains on screen, with the touches that brought them and the places where they rest. */
  readonly #gains = new Map<Node, { touch: Point; x: number; y: number; width: number }>();

  /** Shows a text in one of five colours. */
  showTip(text: string | Show, kind = 1): void {
    const layer = tipsLayer();
    const tip = newTip(typeof text === 'number' ? game.StringUtil.getString('Text', text) : text, kind);
    if (!layer || !tip) return;
    const floor = layer.height - this.lift;
    const step = tip.height + SPACING;
    this.#tips.forEach((earlier, i) => {
      const y = floor - (this.#tips.length - i) * step;
      earlier.y = Math.min(earlier.y, y + step);
      tweens.to(earlier, { y }, 100);
    });
    tip.y = floor;
    layer.add(tip);
    this.#tips.push(tip);
    const delay = Math.max(STAY.least, STAY.each * lengthOf(tip.find<Label>('TipsText')));
    tweens.to(tip, { alpha: 0 }, 1000, { delay, done: () => this.#remove(tip) });
    for (const old of this.#tips) if (old.y <= old.height) this.#remove(old);
  }

  /** Asks the player to wait until another panel comes, in place of the last time. */
  showWait(text: string): void {
    this.endWait();
    this.showTip(text);
    this.#wait = this.#tips.at(-1);
  }

  /** Says "One moment", or shows it. */
  askToWait(): void {
    if (game.AccessHandler.isAccessibility) game.TTSManager.publicTTS(Say.oneMoment);
    else this.showWait(spoken(Say.oneMoment));
  }

  endWait(): void {
    if (this.#wait) this.#remove(this.#wait);
  }

  /**
   * Shows a gain near the place of the last touch, in the first line there that no other text takes. It replaces what an
   * earlier touch at the same place brought.
   */
  showGain(text: string): void {
    const layer = tipsLayer();
    const tip = newTip(text);
    if (!layer || !tip) return;
    const touch = game.TouchHandler.place;
    for (const [old, { touch: last }] of this.#gains)
      if (last !== touch && Math.hypot(last.x - touch.x, last.y - touch.y) < AWAY.finger) this.#forget(old);
    const at = layer.fromStage(touch.x, touch.y);
    const width = tip.nodes[0]?.width ?? 0;
    const room = layer.width / 2 - width / 2 - AWAY.side;
    const x = Math.min(Math.max(at.x - layer.width / 2, -room), room);
    const all = [...this.#gains.values()];
    // A text of two lines takes two places.
    const texts = this.#tips.flatMap(({ y, height, nodes: [plate] }) =>
      [y, y + LINE - height].map((y) => ({ x: 0, y, width: plate?.width ?? 0 })),
    );
    const near = [...all, ...texts].filter((other) => Math.abs(other.x - x) < (other.width + width) / 2);
    // If the purse leaves no room above the finger, the lines go down instead.
    const isUp = at.y - AWAY.finger - 3 * LINE > AWAY.top;
    const step = isUp ? -LINE - SPACING : LINE + SPACING;
    let y = isUp ? at.y - AWAY.finger : AWAY.top + LINE;
    while (near.some((other) => Math.abs(other.y - y) < LINE) && y + step > 0) y += step;
    const earlier = all.filter((other) => other.touch === touch).length;
    this.#gains.set(tip, { touch, x, y, width });
    Object.assign(tip, { x, y: y + LINE / 2, alpha: 0 });
    layer.add(tip);
    this.#rise(tip, y, 80 * earlier);
  }

  #rise(tip: Node, y: number, delay: number): void {
    const steps = [
      [{ y, alpha: 1 }, 180, { delay, ease: ease.Back.Out }],
      [{ y: y - LINE / 2, alpha: 0 }, 400, { delay: 1300 }],
    ] as const;
    tweens.chain(tip, steps, () => this.#forget(tip));
  }

  #forget(gain: Node): void {
    tweens.stop(gain);
    this.#gains.delete(gain);
    gain.destroy();
  }

  /** Hides the latest gains behind a screen full of news, and shows them again after it. */
  holdGains(): void {
    for (const tip of this.#gains.keys()) {
      tweens.stop(tip);
      tip.visible = false;
    }
  }

  showHeldGains(): void {
    for (const tip of this.#gains.keys()) {
      if (tip.visible) continue;
      Object.assign(tip, { visible: true, alpha: 0 });
      this.#rise(tip, tip.y, 0);
    }
  }

  #remove(tip: Node): void {
    if (tip === this.#wait) this.#wait = undefined;
    this.#tips = this.#tips.filter((other) => other !== tip);
    tip.destroy();
  }
}

const tipsLayer = (): Node | undefined => stage.find('root.Scene2D.Other.TipsPanel');

/** The length of a label's text in a single line. */
function lengthOf({ fontSize = 0, bold = false, text = '' }: Partial<Label> = {}): number {
  const ruler = Object.assign(new Label(), { fontSize, bold, text });
  const { width } = ruler;
  ruler.destroy();
  return width;
}

/** A text on a plate of its size. Short texts share a smallest plate. */
function newTip(text: string, kind = 1): Node | undefined {
  const tip = game.ResourceManager.make(PrefabsConfig[1005]);
  const label = tip?.find<Label>('TipsText');
  const [plate] = tip?.nodes ?? [];
  if (!tip || !label || !plate) return tip;
  Object.assign(label, { text, color: colors[kind - 1] ?? '#f02894' });
  const length = lengthOf(label) + AROUND;
  const isLine = length <= plate.width;
  const width = isLine ? length : label.lineWidth + AROUND;
  Object.assign(plate, { x: plate.x + (plate.width - width) / 2, width });
  if (!isLine) return tip;
  for (const part of [plate, label]) Object.assign(part, { y: 0, height: LINE });
  tip.height = LINE;
  return tip;
}
