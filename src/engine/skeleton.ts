import { AtlasAttachmentLoader, SkeletonBinary } from '@esotericsoftware/spine-pixi-v8';
import { clock } from './clock.ts';
import { Figure, FigureView, type Motion } from './figure.ts';
import { frames } from './frames.ts';
import { loader } from './loader.ts';
import { Node } from './node.ts';
import { freeAtlas, readAtlas } from './pictures.ts';
import { kind } from './prefab.ts';
import { report } from './report.ts';
import { stage } from './stage.ts';

/** Seconds by which computers may count an animation short. */
const ALMOST = 1e-6;

/** An animated figure. It stands in the middle of the lower edge of its box, and shows nothing until it has been loaded. */
export class Skeleton extends Node {
  static override readonly fields = {
    ...Node.fields,
    source: 'string',
    skin: 'string',
    animation: 'string',
    loop: 'boolean',
    rate: 'number',
  } as const;

  #source = '';
  #skin = 'Default';
  /** The last skin that the figure has. */
  #worn = 'Default';
  #animation = '';
  #loop = true;
  #rate = 1;
  /** Seconds of the animation that have passed. */
  #time = 0;
  #figure?: Figure;
  #motion?: Motion;
  declare protected view?: FigureView;

  /** Address of the ".skel" file. */
  get source(): string {
    return this.#source;
  }
  set source(source: string) {
    if (source === this.#source) return;
    this.#source = source;
    this.#show();
    if (!source || this.#figure) return;
    const arrived = () => {
      if (this.#source === source && !this.#figure && !this.destroyed) this.#show();
    };
    const offline = () => report(`${source} did not arrive`);
    void loader.load([source], 'skeleton').then(arrived, offline);
  }

  get skin(): string {
    return this.#skin;
  }
  set skin(skin: string) {
    this.#skin = skin;
    this.#dress();
  }

  /** The name of its animation. A new name begins another one; the same name changes nothing. */
  get animation(): string {
    return this.#animation;
  }
  set animation(animation: string) {
    if (animation !== this.#animation) this.play(animation, this.#loop);
  }

  /** Whether its animations repeat. One that doesn't raises `end`. */
  get loop(): boolean {
    return this.#loop;
  }
  set loop(loop: boolean) {
    if (loop !== this.#loop) this.play(this.#animation, loop);
  }

  /** The speed: 1 as it was made, 0 stands still. */
  get rate(): number {
    return this.#rate;
  }
  set rate(rate: number) {
    this.#rate = rate;
    this.#run();
  }

  play(animation: string, loop = true): void {
    this.#animation = animation;
    this.#loop = loop;
    this.#time = 0;
    if (!this.#figure) return;
    if (animation && !this.#figure.data.findAnimation(animation))
      report(`${this.#source} has no animation ${animation}`);
    this.#pose();
    this.#run();
  }

  protected override fitView(): void {
    this.view?.position.set(this.width / 2, this.height);
  }

  #show(): void {
    frames.clear(this, this.#move);
    this.#figure = loader.get<Figure>(this.#source);
    this.show(this.#figure && new FigureView(this.#figure));
    this.#dress();
    this.play(this.#animation, this.#loop);
  }

  #dress(): void {
    if (!this.#figure) return;
    if (!this.#figure.data.findSkin(this.#skin)) report(`${this.#source} has no skin ${this.#skin}`);
    else this.#worn = this.#skin;
    this.#pose();
  }

  /** Takes the pose in which it is now, with another skin or animation than before. */
  #pose(): void {
    this.#motion = this.#figure?.motion(this.#worn, this.#animation);
    if (this.#motion) this.view?.show(this.#motion.at(this.#time));
  }

  /** Requests frames as the animation needs them. */
  #run(): void {
    const length = this.#motion?.length;
    if (!length || !this.#rate) return frames.clear(this, this.#move);
    const left = (length - this.#time) * 1000;
    frames.stroll(this, this.#move, this.#loop ? undefined : clock.now + left / this.#rate);
  }

  /** Figures beyond the edges of the screen are drawn too, because a map may move. */
  get #isSeen(): boolean {
    if (!this.#figure || !this.view || !this.isDrawn) return false;
    const { width, height } = this.#figure.data;
    const { a, b, c, d, tx, ty } = this.view.worldTransform;
    const reach = Math.max(width, height) * Math.max(Math.abs(a) + Math.abs(c), Math.abs(b) + Math.abs(d));
    return tx > -reach && ty > -reach && tx < stage.width + reach && ty < stage.height + reach;
  }

  /** A repeating animation stands still while it is out of sight. */
  #move(passed: number): boolean {
    const isSeen = this.#isSeen;
    if (!this.#loop || isSeen) this.#pass(passed, isSeen);
    return !this.#loop || isSeen;
  }

  #pass(passed: number, isSeen: boolean): void {
    if (!this.#motion) return;
    const { length } = this.#motion;
    this.#time += (passed / 1000) * this.#rate;
    const isOver = !this.#loop && this.#time >= length - ALMOST;
    if (this.#loop) this.#time %= length;
    if (isOver || isSeen) this.view?.show(this.#motion.at(this.#time));
    if (!isOver) return;
    frames.clear(this, this.#move);
    this.emit('end');
  }
}

loader.reads<Figure>('skeleton', {
  async read(bytes, url) {
    const atlasUrl = url.replace(/\.skel$/, '.atlas');
    const text = await loader.fetch(atlasUrl);
    if (!text) throw new Error(`its atlas ${atlasUrl} is missing`);
    const atlas = await readAtlas(text, atlasUrl);
    // The reader looks at the whole buffer behind the bytes, so they get one of their own.
    const data = new SkeletonBinary(new AtlasAttachmentLoader(atlas)).readSkeletonData(Uint8Array.from(bytes));
    // Spine has its own name for pictures that belong to no skin.
    if (data.defaultSkin && !data.findSkin('Default')) data.defaultSkin.name = 'Default';
    return new Figure(data, atlas);
  },
  free: ({ atlas }) => freeAtlas(atlas),
});

declare module './prefab.ts' {
  interface Kinds {
    Skeleton: typeof Skeleton;
  }
}
kind('Skeleton', Skeleton);
