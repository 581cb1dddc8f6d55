import { readFileSync } from 'node:fs';
import {
  AnimationState,
  AnimationStateData,
  AtlasAttachmentLoader,
  Physics,
  Skeleton,
  SkeletonBinary,
  SpineTexture,
  TextureAtlas,
} from '@esotericsoftware/spine-pixi-v8';
import { Texture } from 'pixi.js';
import { expect, test } from 'vitest';
import { people } from '../../content/skeletons/people.ts';

function load(name: string): Skeleton {
  const atlas = new TextureAtlas(readFileSync(`resources/spine/${name}.atlas`, 'utf8'));
  for (const page of atlas.pages) page.setTexture(SpineTexture.from(Texture.EMPTY.source));
  const bytes = new Uint8Array(readFileSync(`resources/spine/${name}.skel`));
  const skeleton = new Skeleton(new SkeletonBinary(new AtlasAttachmentLoader(atlas)).readSkeletonData(bytes));
  skeleton.setSlotsToSetupPose();
  return skeleton;
}

test.each(Object.keys(people))('%s stands, runs and cheers in smooth loops', (name) => {
  const skeleton = load(name);
  expect(skeleton.slots.every((slot) => slot.getAttachment())).toBe(true);
  const state = new AnimationState(new AnimationStateData(skeleton.data));
  const pose = (seconds: number) => {
    state.update(seconds);
    state.apply(skeleton);
    skeleton.updateWorldTransform(Physics.update);
    return skeleton.bones.flatMap((bone) => [bone.worldX, bone.worldY, 100 * bone.a, 100 * bone.d]);
  };
  const apart = (a: number[], b: number[]) => Math.max(...a.map((one, i) => Math.abs(one - (b[i] ?? 0))));
  for (const animation of ['Idle', 'Run', 'Cheer']) {
    const { animation: playing } = state.setAnimation(0, animation, true);
    const start = pose(0);
    const later = pose((playing?.duration ?? 0) * 0.3);
    const round = pose((playing?.duration ?? 0) * 0.7);
    expect(apart(start, later), `${animation} moves`).toBeGreaterThan(1);
    expect(apart(start, round), `${animation} comes round`).toBeLessThan(0.5);
  }
});
