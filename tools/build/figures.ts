import '../headless.ts';
import { readFileSync } from 'node:fs';
import { basename, dirname } from 'node:path';
import * as spine from '@esotericsoftware/spine-pixi-v8';
import { Texture } from 'pixi.js';
import type { Skeletons } from '../../content/skeletons/skeleton.ts';
import { isLeftOut } from './unused.ts';

const VERSION = '4.2';

/**
 * Checks figures from the Spine editor. Each needs its atlas with its pages, and the animations of the drawn figure
 * that it replaces. It is read with the whole of Spine, to find parts that the client's smaller runtime leaves out.
 */
export function checkFigures(files: readonly string[], drawn: Skeletons): void {
  const idle = new Set(files);
  const faults: string[] = [];
  for (const figure of files.filter((file) => file.endsWith('.skel'))) {
    const atlas = figure.replace(/skel$/, 'atlas');
    const pages = files.includes(atlas) ? pagesOf(atlas) : [];
    const missing = [atlas, ...pages].filter((file) => !files.includes(file));
    for (const file of missing) faults.push(`${figure}: there is no ${file}`);
    if (!missing.length)
      faults.push(...faultsOf(figure, Object.keys(drawn[basename(figure, '.skel')]?.animations ?? {})));
    for (const file of [figure, atlas, ...pages]) idle.delete(file);
  }
  for (const file of idle) faults.push(`${file}: no .skel uses it`);
  if (faults.length) throw new Error(`Mistakes in the figures:\n${faults.join('\n')}`);
}

const atlasOf = (file: string) => new spine.TextureAtlas(readFileSync(file, 'utf8'));
const pagesOf = (atlas: string) => atlasOf(atlas).pages.map(({ name }) => `${dirname(atlas)}/${name}`);

function faultsOf(figure: string, animations: readonly string[]): string[] {
  const data = read(figure);
  if (typeof data === 'string') return [`${figure}: ${data}`];
  const missing = animations.filter((name) => !data.findAnimation(name));
  const isDark = atlasOf(figure.replace(/skel$/, 'atlas')).pages.some(({ pma }) => pma);
  return [
    ...(isDark ? ['its edges would be dark; pack its pages without "Premultiply alpha"'] : []),
    ...Array.from(leftOut(data), ([kind, names]) => `the client doesn't support ${kind} (${[...names].join(', ')})`),
    ...missing.map((name) => `there is no animation ${name}`),
    ...(data.defaultSkin || data.findSkin('Default') ? [] : ['there is no skin Default']),
  ].map((fault) => `${figure}: ${fault}`);
}

/** The contents of a figure, or the reason why it can't be read. */
function read(figure: string): spine.SkeletonData | string {
  const atlas = atlasOf(figure.replace(/skel$/, 'atlas'));
  for (const page of atlas.pages) page.setTexture(spine.SpineTexture.from(Texture.EMPTY.source));
  const file = new Uint8Array(readFileSync(figure));
  // After a number of eight bytes comes the version, with its length.
  const version = new TextDecoder().decode(file.subarray(9, 8 + (file[8] ?? 0)));
  if (!version.startsWith(VERSION)) return `this isn't a figure from Spine ${VERSION}; export it with that version`;
  try {
    return new spine.SkeletonBinary(new spine.AtlasAttachmentLoader(atlas)).readSkeletonData(file);
  } catch (error) {
    return error instanceof RangeError ? 'the file is damaged' : (error as Error).message;
  }
}

/** The kinds of parts that the client leaves out, each with the names in this figure. */
function leftOut(data: spine.SkeletonData): Map<string, Set<string>> {
  const found = new Map<string, Set<string>>();
  const note = (kind: string, name: string) => {
    if (!isLeftOut(kind)) return;
    const words = `${kind.replace(/(?!^)[A-Z](?=[a-z])/g, (letter) => ` ${letter.toLowerCase()}`)}s`;
    found.set(words, (found.get(words) ?? new Set()).add(name));
  };
  for (const { name } of data.ikConstraints) note('IkConstraint', name);
  for (const { name } of data.transformConstraints) note('TransformConstraint', name);
  for (const { name } of data.pathConstraints) note('PathConstraint', name);
  for (const { name } of data.physicsConstraints) note('PhysicsConstraint', name);
  for (const skin of data.skins)
    for (const { name, attachment } of skin.getAttachments()) note(classOf(attachment), name);
  for (const { name, timelines } of data.animations) for (const timeline of timelines) note(classOf(timeline), name);
  return found;
}

/** The name of a thing's class, which bundled code may have changed. */
const classOf = (thing: object): string =>
  Object.entries(spine).find(([, one]) => one === thing.constructor)?.[0] ?? thing.constructor.name;
