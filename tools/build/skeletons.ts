import { at, type Picture, picture } from '../../content/art/draw.ts';
import type { Skeletons } from '../../content/skeletons/skeleton.ts';
import { writeAtlas } from './atlas.ts';
import { inFile, leaveOnly, write } from './files.ts';
import { skel } from './skel.ts';
import { sourcesOf } from './sources.ts';

const to = 'resources/spine';

const enlarged = ({ width, height, shapes }: Picture, by: number) =>
  picture(width * by, height * by, at(0, 0, shapes, by));

/** Each skeleton that a file of content/skeletons exports by default becomes a .skel with its atlas. */
export async function build(): Promise<void> {
  const written: string[] = [];
  for (const [source, skeletons] of await sourcesOf<Skeletons>('content/skeletons')) {
    for (const [name, skeleton] of Object.entries(skeletons)) {
      const { parts: all, sharp = 1 } = skeleton;
      const parts = Object.entries(all).map(([part, { picture }]) => [part, enlarged(picture, sharp)] as const);
      const file = `${to}/${name}.skel`;
      write(
        file,
        inFile(source, () => skel(skeleton)),
      );
      written.push(file, ...(await writeAtlas(`${to}/${name}.atlas`, new Map(parts))));
    }
  }
  leaveOnly(written, to);
}
