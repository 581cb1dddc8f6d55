import { createHash } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { createCanvas, type Image, loadImage } from '@napi-rs/canvas';
import type { Picture, Pictures } from '../../content/art/draw.ts';
import { fileOf } from './atlas.ts';
import { onAllCores } from './cores.ts';
import { leaveOnly, remembered, write } from './files.ts';
import { broughtTo, sourcesOf } from './sources.ts';
import { exactWebp } from './webp.ts';

const from = 'content/art';
const to = 'resources/image';
const memory = '.cache/pictures.json';

/** Pictures with more pixels than this are files of their own, so that the atlases load quickly. */
const large = 600 * 600;

/** Many phones show no picture that is wider or higher than this. */
const widest = 4096;

/** Folders whose pictures are files of their own, because a player sees only a few at a time. */
const apart = ['building', 'map', 'name', 'UI/wanfa/jietu'];

/**
 * Pictures from several folders that show together, by the atlas that they share. That of the town is small enough to
 * lie on one texture with the houses, so that both are drawn in one step.
 */
const together = {
  main: [
    ...['item/energy', 'item/coin', 'item/gem', 'character/girl_head', 'character/boy_head', 'look/frame_401'],
    ...['feature/chat', 'feature/help', 'feature/town_street', 'feature/cards', 'feature/friends'],
    ...['sign/score', 'sign/record'],
  ],
  town: [
    ...['kit/sign_1', 'kit/sign_2', 'kit/sign_3', 'kit/sign_4', 'kit/sign_5', 'kit/rise', 'kit/board', 'kit/bubble'],
    ...['sign/prize', 'sign/ready', 'sign/new_land'],
  ],
};
const shared = new Map(
  Object.entries(together).flatMap(([atlas, names]) =>
    names.map((name) => [`${to}/${name}.png`, atlasOf(`${to}/${atlas}`)]),
  ),
);

/** The data of a picture that the client and the table build need. */
interface Entry {
  readonly width: number;
  readonly height: number;
  /** The atlas with the picture. Without it the picture is a WebP file of its own. */
  readonly atlas?: string;
  /** The painted file, if it replaces no other picture. Then a table or a screen must show it. */
  readonly added?: string;
}

/** The drawn pictures, by their first file. */
interface Drawn {
  readonly state: string;
  readonly files: readonly string[];
}

/** Draws the pictures of all files in content/art, one atlas for each folder. Folders without a change are skipped. */
export async function build(): Promise<void> {
  const known = remembered<Record<string, Drawn>>(memory);
  const now: Record<string, Drawn> = {};
  const index: Record<string, Entry> = {};
  const tools = ['atlas', 'webp'].map((name) => readFileSync(`tools/build/${name}.ts`, 'utf8'));
  const drawn = await collect();
  for (const file of broughtTo(from, /\.(png|webp)$/, 'pictures are .png or .webp')) {
    const [address, size] = await takeOver(file);
    index[address] = drawn.delete(address) ? size : { ...size, added: file };
  }
  const own = Object.keys(index).map(fileOf);
  const changed: [file: string, pictures: ReadonlyMap<string, Picture>, state: string][] = [];
  for (const [file, pictures] of group(drawn)) {
    const state = createHash('sha256')
      .update(JSON.stringify([tools, ...pictures]))
      .digest('hex');
    const atlas = file.endsWith('.atlas') ? { atlas: file } : {};
    for (const [address, { width, height }] of pictures) index[address] = { width, height, ...atlas };
    const last = known[file];
    const rests = last?.state === state && last.files.every((one) => existsSync(one));
    if (rests) now[file] = last;
    else changed.push([file, pictures, state]);
  }
  // The largest come first, so that no core works on one of them alone at the end.
  changed.sort(([, a], [, b]) => areaOf(b) - areaOf(a));
  const painted = await onAllCores<string[]>('tools/build/atlas.ts', 'paint', changed).catch(blame);
  for (const [i, [file, , state]] of changed.entries()) now[file] = { state, files: painted[i] as string[] };
  write(memory, JSON.stringify(now, null, 2));
  write(`${to}/index.json`, JSON.stringify(index));
  leaveOnly([`${to}/index.json`, ...own, ...Object.values(now).flatMap(({ files }) => files)], to);
}

/** A picture from somebody's own tools, if players can see all of it. */
export async function painted(file: string): Promise<Image> {
  const bytes = readFileSync(file);
  // A PNG marks its end, a WebP contains its length. What is missing would be empty.
  const isCut =
    bytes.toString('latin1', 1, 4) === 'PNG'
      ? !bytes.includes('IEND')
      : bytes.toString('latin1', 0, 4) === 'RIFF' && bytes.readUInt32LE(4) + 8 > bytes.length;
  const picture = isCut ? undefined : await loadImage(bytes).catch(() => undefined);
  if (!picture) throw new Error(`${file}: this isn't a picture, or a part of it is missing`);
  const { width, height } = picture;
  if (Math.max(width, height) > widest)
    throw new Error(`${file}: ${width} × ${height} pixels are too many; phones show at most ${widest} each way`);
  return picture;
}

/** A painted picture replaces a drawn one. It stays a file of its own with all its colours. */
async function takeOver(file: string): Promise<[address: string, size: Entry]> {
  const picture = await painted(file);
  const { width, height } = picture;
  const canvas = createCanvas(width, height);
  canvas.getContext('2d').drawImage(picture, 0, 0);
  const address = file.replace(from, to).replace(/webp$/, 'png');
  const data = new Uint8Array(canvas.getContext('2d').getImageData(0, 0, width, height).data);
  write(fileOf(address), file.endsWith('.webp') ? readFileSync(file) : await exactWebp({ width, height, data }));
  return [address, { width, height }];
}

const areaOf = (pictures: ReadonlyMap<string, Picture>): number =>
  [...pictures.values()].reduce((sum, { width, height }) => sum + width * height, 0);

/** Adds the picture's source file to an error that names a picture. */
function blame(error: Error): never {
  const source = sources.get(error.message.split(':')[0] ?? '');
  throw source ? new Error(`${source}: ${error.message}`) : error;
}

/** The source file of each picture. */
const sources = new Map<string, string>();

async function collect(): Promise<Map<string, Picture>> {
  const found = new Map<string, Picture>();
  for (const [file, pictures] of await sourcesOf<Pictures>(from)) {
    for (const [name, picture] of Object.entries(pictures)) {
      const address = `${to}/${name}`;
      const other = sources.get(address);
      if (other) throw new Error(`${file}: ${other} also draws ${address}; rename one of them`);
      sources.set(address, file);
      found.set(address, picture);
    }
  }
  return found;
}

/** The pictures of each output file: an atlas with all of its folder, or one large picture. */
function group(pictures: ReadonlyMap<string, Picture>): Map<string, Map<string, Picture>> {
  const files = new Map<string, Map<string, Picture>>();
  for (const [address, picture] of pictures) {
    const folder = dirname(address);
    const isOwn = picture.width * picture.height > large || apart.some((name) => folder === `${to}/${name}`);
    const file = isOwn ? address : (shared.get(address) ?? atlasOf(folder));
    files.set(file, (files.get(file) ?? new Map()).set(address, picture));
  }
  return files;
}

/** The name of an atlas has the first and the last folder: "UI/shop/food" holds "Atlas_UI_food.atlas". */
function atlasOf(folder: string): string {
  const way = folder.slice(to.length + 1).split('/');
  return `${folder}/Atlas_${[...new Set([way[0], way.at(-1)])].join('_')}.atlas`;
}
