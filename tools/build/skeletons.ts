import { readFileSync } from 'node:fs';
import { at, type Picture, picture } from '../../content/art/draw.ts';
import type { Skeletons } from '../../content/skeletons/skeleton.ts';
import { bundled } from '../bundled.ts';
import { onAllCores } from './cores.ts';
import { inFile, leaveOnly, write } from './files.ts';
import { painted } from './pictures.ts';
import { skel } from './skel.ts';
import { broughtTo, sourcesOf } from './sources.ts';

const from = 'content/skeletons';
const to = 'resources/spine';

const enlarged = ({ width, height, shapes }: Picture, by: number) =>
  picture(width * by, height * by, at(0, 0, shapes, by));

/** Makes a .skel with its atlas from each default export of content/skeletons that no animator has replaced. */
export async function build(): Promise<void> {
  const brought = broughtTo(
    from,
    /\.(skel|atlas|png|webp)$/,
    'figures are .skel, with an .atlas and its .png or .webp pages',
  );
  const sources = await sourcesOf<Skeletons>(from);
  if (brought.length) {
    // This module loads all of Spine, which takes long.
    const { checkFigures } = await bundled<typeof import('./figures.ts')>('tools/build/figures.ts');
    checkFigures(brought, Object.assign({}, ...sources.values()));
  }
  const written: string[] = [];
  for (const file of brought) {
    if (/(png|webp)$/.test(file)) await painted(file);
    const copy = file.replace(from, to);
    write(copy, readFileSync(file));
    written.push(copy);
  }
  const atlases: [file: string, parts: ReadonlyMap<string, Picture>][] = [];
  for (const [source, skeletons] of sources) {
    for (const [name, skeleton] of Object.entries(skeletons)) {
      const file = `${to}/${name}.skel`;
      if (written.includes(file)) continue;
      const { parts: all, sharp = 1 } = skeleton;
      const parts = Object.entries(all).map(([part, { picture }]) => [part, enlarged(picture, sharp)] as const);
      write(
        file,
        inFile(source, () => skel(skeleton)),
      );
      written.push(file);
      atlases.push([`${to}/${name}.atlas`, new Map(parts)]);
    }
  }
  const files = await onAllCores<string[]>('tools/build/atlas.ts', 'paint', atlases);
  leaveOnly([...written, ...files.flat()], to);
}
