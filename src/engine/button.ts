import { Color } from 'pixi.js';
import { brightness } from './contrast.ts';
import { Image } from './image.ts';
import { Label } from './label.ts';
import type { Node } from './node.ts';
import { kind } from './prefab.ts';
import { redraws } from './redraw.ts';
import { isGround, stage } from './stage.ts';

// PixiJS calls the name of a display object `label`. Here that is `name`, and a button's label is its text.
interface Labelled {
  label: string;
}
const Base = Image as Pick<typeof Image, 'fields'> & (new () => Image & Labelled);

/** A pressed button without a picture for it gets this colour. */
const PRESSED = 0xb9aa92;
const PLAIN = 0xffffff;

/** A transparent button that fills more of the screen than this covers many things, so nothing is darkened. */
const LARGE = 1 / 3;

/** A picture to be pressed. Without a picture it is a transparent area. */
export class Button extends Base {
  static override readonly fields = {
    ...Image.fields,
    pressedSkin: 'string',
    selectedSkin: 'string',
    graySkin: 'string',
    selected: 'boolean',
    label: 'string',
    forEar: 'boolean',
  } as const;

  override mouseThrough = false;
  /** Only players by ear can touch it, or only sighted ones. For the others touches pass through it. */
  forEar?: boolean;
  /** The picture while a finger is on the button. Without it the usual one stays. */
  declare pressedSkin: string;
  /** The picture while the button is selected, like an open tab. Without it the usual one stays. */
  declare selectedSkin: string;
  /** The picture that turns grey, so that buttons of all colours look alike when they can't be pressed. */
  declare graySkin: string;
  declare selected: boolean;
  #pressed = false;
  /** The nodes that are drawn darker while a finger is on the button. */
  #dark: readonly Node[] = [];

  constructor() {
    super();
    this.on('press', () => this.#press(true));
    this.on('release', () => this.#press(false));
    this.on('leave', () => this.#press(false));
    this.on('drop', () => this.#press(false));
  }

  override hit(x: number, y: number): Node | undefined {
    return (this.forEar ?? stage.isByEar) === stage.isByEar ? super.hit(x, y) : undefined;
  }

  /** One over the whole design also takes taps beside it, on screens of another shape: players can tap anywhere. */
  protected override covers(x: number, y: number): boolean {
    return isGround(this) || super.covers(x, y);
  }

  /** The text of the child `Label`, which is made when there is none. */
  override get label(): string {
    return this.#label?.text ?? '';
  }
  override set label(text: string) {
    (this.#label ?? this.#newLabel()).text = text;
  }

  get #label(): Label | undefined {
    return this.child('Label') as Label | undefined;
  }

  #newLabel(): Label {
    const label = new Label();
    label.name = 'Label';
    label.layout = { centerX: 0, centerY: 0 };
    return this.add(label);
  }

  override get gray(): boolean {
    return super.gray;
  }
  override set gray(gray: boolean) {
    const changes = gray !== super.gray;
    super.gray = gray;
    if (!changes || !this.graySkin) return;
    this.redraw();
    for (const label of labelsIn(this)) if (isLight(label)) label.inked = gray;
  }

  protected override get shown(): string {
    if (this.gray && this.graySkin) return this.graySkin;
    return (this.#pressed && this.pressedSkin) || (this.selected && this.selectedSkin) || this.skin;
  }

  #press(pressed: boolean): void {
    this.#pressed = pressed;
    if (this.pressedSkin) return this.redraw();
    for (const node of this.#dark) node.tint = PLAIN;
    // A silhouette has a tint of its own.
    this.#dark = pressed ? this.#faces.filter(({ tint }) => tint === PLAIN) : [];
    for (const node of this.#dark) node.tint = PRESSED;
  }

  /** The nodes that the player seems to press: the button, or those below a transparent one. */
  get #faces(): Node[] {
    if (this.skin || this.nodes.length) return [this];
    const size = this.width * this.height;
    if (size > LARGE * stage.width * stage.height) return [];
    const { x, y } = middleOf(this);
    return (this.parentNode?.nodes ?? []).filter((node) => {
      const at = middleOf(node);
      const isUnder = Math.abs(at.x - x) < this.width / 2 && Math.abs(at.y - y) < this.height / 2;
      return isUnder && node !== this && node.width * node.height <= 1.2 * size;
    });
  }
}

const labelsIn = (node: Node): Label[] =>
  node.nodes.flatMap((child) => [...(child instanceof Label ? [child] : []), ...labelsIn(child)]);

const isLight = ({ color }: Label): boolean => brightness(new Color(color).toRgbArray()) > 0.5;

const middleOf = ({ x, y, width, height, anchorX, anchorY }: Node) => ({
  x: x + (0.5 - anchorX) * width,
  y: y + (0.5 - anchorY) * height,
});

redraws(Button, { pressedSkin: '', selectedSkin: '', graySkin: '', selected: false });

declare module './prefab.ts' {
  interface Kinds {
    Button: typeof Button;
  }
}
kind('Button', Button);
