import {
  type Animation,
  BlendMode,
  Skeleton as Bones,
  MixBlend,
  MixDirection,
  Physics,
  RegionAttachment,
  type SkeletonData,
  type Slot,
  SpineTexture,
  type TextureAtlas,
  type TextureAtlasPage,
  type TextureRegion,
} from '@esotericsoftware/spine-pixi-v8';
import {
  type Batch,
  type Batcher,
  type DefaultBatchableMeshElement,
  ExtensionType,
  extensions,
  type InstructionSet,
  multiplyHexColors,
  type RenderPipe,
  type Texture,
  ViewContainer,
  type WebGLRenderer,
} from 'pixi.js';

Bones.yDown = true;

/** The number of poses in a second. */
const RATE = 60;

/** A figure at one moment: its pictures from back to front, with the places of their corners on screen and page. */
interface Pose {
  readonly pictures: readonly (RegionAttachment | undefined)[];
  readonly corners: Float32Array;
  readonly uvs: Float32Array;
}

/** An animation of a figure, or its bearing without one. Its bones are moved only once for each moment. */
export class Motion {
  readonly #poses: Pose[] = [];

  constructor(
    private readonly figure: Figure,
    private readonly skin: string,
    private readonly animation?: Animation,
  ) {}

  /** In seconds. */
  get length(): number {
    return this.animation?.duration ?? 0;
  }

  /** The figure this many seconds after the start. */
  at(seconds: number): Pose {
    const moment = Math.round(seconds * RATE);
    this.#poses[moment] ??= this.#move(Math.min(moment / RATE, this.length));
    return this.#poses[moment];
  }

  #move(time: number): Pose {
    const { bones } = this.figure;
    bones.setSkinByName(this.skin);
    bones.setToSetupPose();
    this.animation?.apply(bones, time, time, false, [], 1, MixBlend.setup, MixDirection.mixIn);
    bones.updateWorldTransform(Physics.none);
    const corners = new Float32Array(8 * bones.drawOrder.length);
    const uvs = new Float32Array(corners.length);
    const pictures = bones.drawOrder.map((slot, i) => {
      const picture = slot.getAttachment();
      if (!(picture instanceof RegionAttachment)) return undefined;
      picture.computeWorldVertices(slot, corners, 8 * i, 2);
      uvs.set(picture.uvs, 8 * i);
      return picture;
    });
    return { pictures, corners, uvs };
  }
}

/** A figure as it was read. All nodes that show it share its motions. */
export class Figure {
  readonly bones: Bones;
  /** Whether all pictures are drawn as they are, from one page. They then are a single thing for the renderer. */
  readonly isPlain: boolean;
  readonly #motions = new Map<string, Motion>();

  constructor(
    readonly data: SkeletonData,
    readonly atlas: TextureAtlas,
  ) {
    this.bones = new Bones(data);
    const pictures = data.skins.flatMap((skin) => skin.getAttachments()).map(({ attachment }) => attachment);
    const colors = [...data.slots, ...(pictures as RegionAttachment[])].map(({ color }) => color);
    this.isPlain =
      atlas.pages.length === 1 &&
      data.slots.every(({ blendMode }) => blendMode === BlendMode.Normal) &&
      colors.every(({ r, g, b, a }) => r * g * b * a === 1);
  }

  motion(skin: string, name: string): Motion {
    const key = `${skin}/${name}`;
    const motion =
      this.#motions.get(key) ?? new Motion(this, skin, (name && this.data.findAnimation(name)) || undefined);
    this.#motions.set(key, motion);
    return motion;
  }
}

const pageOf = ({ texture }: TextureRegion | TextureAtlasPage): Texture => (texture as SpineTexture).texture;

/** Some pictures of a figure, one after the other, that are drawn with the same colour from the same page. */
class Part implements DefaultBatchableMeshElement {
  readonly batcherName = 'default';
  readonly topology = 'triangle-list';
  readonly packAsQuad = false;
  readonly indices: number[];
  readonly indexSize: number;
  readonly indexOffset = 0;
  readonly attributeSize: number;
  readonly attributeOffset: number;
  readonly roundPixels = 0;
  readonly blendMode;
  #picture?: RegionAttachment;
  /** Its own colour, and how clear it is. */
  #tint = 0xffffff;
  alpha = 1;
  // The batcher's.
  _textureId = 0;
  _attributeStart = 0;
  _indexStart = 0;
  declare _batcher: Batcher;
  declare _batch: Batch;

  constructor(
    readonly figure: FigureView,
    readonly slots: readonly Slot[],
    readonly first: number,
    public texture: Texture,
  ) {
    this.blendMode = SpineTexture.toPixiBlending((slots[0] as Slot).data.blendMode);
    this.indices = slots.flatMap((_, i) => [0, 1, 2, 0, 2, 3].map((corner) => 4 * (first + i) + corner));
    this.indexSize = this.indices.length;
    this.attributeSize = 4 * slots.length;
    this.attributeOffset = 4 * first;
  }

  get positions(): Float32Array {
    return this.figure.pose.corners;
  }

  get uvs(): Float32Array {
    return this.figure.pose.uvs;
  }

  get transform() {
    return this.figure.groupTransform;
  }

  get color(): number {
    const { groupColor, groupAlpha, groupColorAlpha } = this.figure;
    if (this.#tint === 0xffffff && this.alpha === 1) return groupColorAlpha;
    return multiplyHexColors(this.#tint, groupColor) + ((groupAlpha * this.alpha * 255) << 24);
  }

  /** Takes the page and the colour of its picture, which may be another one than before. */
  follow(): void {
    const picture = this.figure.pose.pictures[this.first];
    if (!picture || picture === this.#picture) return;
    this.#picture = picture;
    if (picture.region) this.texture = pageOf(picture.region);
    const [own, all] = [picture.color, (this.slots[0] as Slot).data.color];
    const [r, g, b] = [own.r * all.r, own.g * all.g, own.b * all.b].map((light) => Math.round(255 * light));
    this.#tint = ((b as number) << 16) + ((g as number) << 8) + (r as number);
    this.alpha = own.a * all.a;
  }
}

/** Draws a figure in the pose that it is shown. */
export class FigureView extends ViewContainer {
  override readonly renderPipeId = 'figure';
  override readonly batched = true;
  readonly parts: readonly Part[];
  pose: Pose = { pictures: [], corners: new Float32Array(), uvs: new Float32Array() };

  constructor({ bones, atlas, isPlain }: Figure) {
    super({});
    const page = pageOf(atlas.pages[0] as TextureAtlasPage);
    const parts = isPlain ? [bones.drawOrder] : bones.drawOrder.map((slot) => [slot]);
    this.parts = parts.map((slots, i) => new Part(this, slots, i, page));
  }

  show(pose: Pose): void {
    if (pose === this.pose) return;
    this.pose = pose;
    for (const part of this.parts) part.follow();
    this.onViewUpdate();
  }

  protected override updateBounds(): void {
    this._bounds.clear();
    this._bounds.addVertexData(this.pose.corners, 0, this.pose.corners.length);
  }
}

/** Hands the parts of figures to the renderer, which draws them together with the pictures around them. */
class FigurePipe implements RenderPipe<FigureView> {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'figure' } as const;

  constructor(private readonly renderer: WebGLRenderer) {}

  addRenderable({ parts }: FigureView, instructions: InstructionSet): void {
    for (const part of parts) this.renderer.renderPipes.batch.addToBatch(part, instructions);
  }

  updateRenderable({ parts }: FigureView): void {
    for (const part of parts) part._batcher.updateElement(part);
  }

  /** Whether a part needs another texture than those that are drawn together with it. */
  validateRenderable({ parts }: FigureView): boolean {
    return parts.some((part) => !part._batcher.checkAndUpdateTexture(part, part.texture));
  }
}

extensions.add(FigurePipe);
