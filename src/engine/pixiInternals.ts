import {
  type Container,
  generateTextureBatchBitGl,
  type RenderGroup,
  RenderGroupSystem,
  type TextureSource,
  type WebGLRenderer,
} from 'pixi.js';

// What the screen needs of PixiJS beyond its documented functions; only the order of children is in `node.ts`. After an
// update `npm run check` names what is missing, and `tests/engine/pixiInternals.test.ts` what has no type.

/** The status of a display object that is drawn, with all above it in its group. */
const SHOWN = 0b111;

/** Whether a display object and all above it are visible. */
export function isDrawn({ globalDisplayStatus, parentRenderGroup }: Container): boolean {
  if (globalDisplayStatus < SHOWN) return false;
  // Nobody tells those in a group that the group is hidden.
  for (let group = parentRenderGroup; group; group = group.renderGroupParent)
    if (group.root.globalDisplayStatus < SHOWN) return false;
  return true;
}

type Changed = RenderGroup['childrenRenderablesToUpdate'];

/** Whether one of the changed objects is drawn. Invisible movements need no new frame. */
function isSeen({ list, index }: Changed): boolean {
  for (let i = 0; i < index; i++) if (list[i]?.globalDisplayStatus === SHOWN) return true;
  return false;
}

/** Whether something in a group has changed since it was drawn. PixiJS itself would draw it all the same. */
export function hasChanged(group: RenderGroup | null): boolean {
  if (!group) return true;
  if (group.root.globalDisplayStatus < SHOWN) return false;
  if (group.structureDidChange || isSeen(group.childrenRenderablesToUpdate)) return true;
  for (const depth in group.childrenToUpdate) if (isSeen(group.childrenToUpdate[depth] as Changed)) return true;
  return group.renderGroupChildren.some(hasChanged);
}

/** Draws the kept pictures of nodes anew: unlike other pictures, they are lost with the graphics card. */
export function drawKept(group: RenderGroup | null): void {
  if (!group) return;
  group.textureNeedsUpdate = true;
  group.renderGroupChildren.forEach(drawKept);
}

const UPDATE = '_updateRenderGroups';

/** PixiJS would go through all groups for each frame, though most panels are hidden. */
export function skipHidden(): void {
  const update = RenderGroupSystem.prototype[UPDATE];
  RenderGroupSystem.prototype[UPDATE] = function (group: RenderGroup): void {
    if (!group.renderGroupParent || group.root.globalDisplayStatus === SHOWN) update.call(this, group);
  };
}

/**
 * Shifts the choice of mipmaps, for which PixiJS has no setting. The shader is the one for this many textures in a draw
 * call.
 */
export function shiftCopies(textures: number, shift: number): void {
  const { fragment } = generateTextureBatchBitGl(textures);
  if (fragment) fragment.main = fragment.main?.replaceAll('vUV)', `vUV, ${shift})`);
}

/** The textures on the graphics card. */
export const texturesOn = ({ texture }: WebGLRenderer): TextureSource[] =>
  // The list has gaps where some were removed.
  texture.managedTextures.filter((one: TextureSource | null) => one);

/** Those that the last frame didn't need, the longest unused first. PixiJS goes by fixed times only. */
export const resting = (textures: readonly TextureSource[], { gc }: WebGLRenderer): TextureSource[] =>
  textures.filter((one) => one._gcLastUsed < gc.now).sort((a, b) => a._gcLastUsed - b._gcLastUsed);
