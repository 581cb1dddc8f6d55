import {
  AtlasAttachmentLoader,
  SkeletonBinary,
  type SkeletonData,
  Spine,
  type TextureAtlas,
} from '@esotericsoftware/spine-pixi-v8';
import { clock } from './clock.ts';
import { device } from './device.ts';
import { frames } from './frames.ts';
import { loader } from './loader.ts';
import { Node } from './node.ts';
import { freeAtlas, readAtlas } from './pictures.ts';
import { kind } from './prefab.ts';
import { report } from './report.ts';
import { stage } from './stage.ts';

/** The status in PixiJS of a display object that is drawn, with all above it. */
const SHOWN = 0b111;

/** A skeleton file with the atlas that lies beside it. */
interface Figure {
  readonly data: SkeletonData;
  readonly atlas: TextureAtlas;
}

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
  #animation = '';
  #loop = true;
  #rate = 1;
  #figure?: Spine;
  #ended = false;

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
    const { state, skeleton } = this.#figure ?? {};
    if (!state || !skeleton) return;
    skeleton.setToSetupPose();
    if (animation && skeleton.data.findAnimation(animation)) state.setAnimation(0, animation, loop);
    else {
      state.clearTracks();
      if (animation) report(`${this.#source} has no animation ${animation}`);
    }
    this.#figure?.update(0);
    this.#run();
  }

  protected override fitView(): void {
    this.view?.position.set(this.width / 2, this.height);
  }

  #show(): void {
    frames.clear(this, this.#move);
    const data = loader.get<Figure>(this.#source)?.data;
    this.#figure = this.show(data && new Spine({ skeletonData: data, autoUpdate: false }));
    this.#figure?.state.addListener({
      complete: ({ loop }) => {
        this.#ended = !loop;
      },
    });
    this.#dress();
    this.play(this.#animation, this.#loop);
  }

  #dress(): void {
    const skeleton = this.#figure?.skeleton;
    if (!skeleton) return;
    if (!skeleton.data.findSkin(this.#skin)) return report(`${this.#source} has no skin ${this.#skin}`);
    skeleton.setSkinByName(this.#skin);
    skeleton.setSlotsToSetupPose();
    this.#figure?.update(0);
  }

  /** Requests frames as the animation needs them. */
  #run(): void {
    const track = this.#figure?.state.getCurrent(0);
    if (!track || !this.#rate) return frames.clear(this, this.#move);
    const left = (track.animationEnd - track.getAnimationTime()) * 1000;
    // A little after its end, because the end is only reported once it has been passed.
    frames.animate(this, this.#move, track.loop ? undefined : clock.now + left / this.#rate + 1);
  }

  /** Whether the figure is drawn on the screen. Figures beyond the edges are drawn too, because a map may move. */
  get #isSeen(): boolean {
    if (!this.#figure || this.globalDisplayStatus < SHOWN) return false;
    // Figures in a render group aren't told when the group is hidden.
    for (let group = this.parentRenderGroup; group; group = group.renderGroupParent)
      if (group.root.globalDisplayStatus < SHOWN) return false;
    const { width, height } = this.#figure.skeleton.data;
    const { a, b, c, d, tx, ty } = this.#figure.worldTransform;
    const reach = Math.max(width, height) * Math.max(Math.abs(a) + Math.abs(c), Math.abs(b) + Math.abs(d));
    return tx > -reach && ty > -reach && tx < stage.width + reach && ty < stage.height + reach;
  }

  #move(passed: number): void {
    // A repeating animation stands still while it is out of sight.
    if (this.#loop && !this.#isSeen) return;
    this.#figure?.update((passed / 1000) * this.#rate);
    if (!this.#ended) return;
    this.#ended = false;
    frames.clear(this, this.#move);
    this.emit('end');
  }
}

loader.reads<Figure>('skeleton', {
  async read(bytes, url) {
    const atlasUrl = url.replace(/\.skel$/, '.atlas');
    const text = await device.read(atlasUrl);
    if (!text) throw new Error(`its atlas ${atlasUrl} is missing`);
    const atlas = await readAtlas(text, atlasUrl);
    // The reader uses the whole buffer behind the bytes, so they get one of their own.
    return {
      atlas,
      data: new SkeletonBinary(new AtlasAttachmentLoader(atlas)).readSkeletonData(Uint8Array.from(bytes)),
    };
  },
  free: ({ atlas }) => freeAtlas(atlas),
});

declare module './prefab.ts' {
  interface Kinds {
    Skeleton: typeof Skeleton;
  }
}
kind('Skeleton', Skeleton);
