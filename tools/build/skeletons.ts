import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { at, type Picture, picture } from '../../content/art/draw.ts';
import type { Skeletons } from '../../content/skeletons/skeleton.ts';
import { writeAtlas } from './atlas.ts';
import { filesIn, write } from './files.ts';
import { skel } from './skel.ts';

const enlarged = ({ width, height, shapes }: Picture, by: number) =>
  picture(width * by, height * by, at(0, 0, shapes, by));

/** Each skeleton that a file of content/skeletons exports by default becomes a .skel with its atlas. */
export async function build(): Promise<void> {
  for (const file of filesIn('content/skeletons')) {
    const { default: skeletons = {} } = (await import(pathToFileURL(resolve(file)).href)) as { default?: Skeletons };
    for (const [name, skeleton] of Object.entries(skeletons)) {
      const { parts: all, sharp = 1 } = skeleton;
      const parts = Object.entries(all).map(([part, { picture }]) => [part, enlarged(picture, sharp)] as const);
      writeAtlas(`resources/spine/${name}.atlas`, new Map(parts));
      write(`resources/spine/${name}.skel`, skel(skeleton));
    }
  }
}
