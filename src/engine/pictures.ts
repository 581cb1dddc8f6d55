import { SpineTexture, TextureAtlas } from '@esotericsoftware/spine-pixi-v8';
import { ImageSource, Rectangle, Texture, TextureSource } from 'pixi.js';
import { device } from './device.ts';
import { loader } from './loader.ts';
import { Sheet } from './sheet.ts';

/**
 * Pixels each way of a sheet, and of the largest picture that goes onto one. Smaller sheets would leave more room for
 * the pictures of panels, but each frame of the town takes longer with them.
 */
const SHEET = 2048;
const SMALL = 512;

/**
 * Pictures beyond this size, such as the ground of a map, have sheets of their own. The others then lie on so few that
 * hundreds of them are drawn in one step.
 */
const MIDDLE = 400;

/** A picture on a sheet, with the room that it has there. */
export interface Part {
  readonly picture: ImageBitmap;
  readonly place: Rectangle;
}

/** Small pictures that come and go one by one. */
export class PictureSheet extends Sheet {
  override uploadMethodId = 'pictures';
  readonly parts = new Map<Texture, Part>();

  constructor(
    readonly isForLarge: boolean,
    height: number,
  ) {
    super({ width: SHEET, height });
  }

  /** Returns the picture as a part of the sheet, if there is room for it. */
  add(picture: ImageBitmap): Texture | undefined {
    const { width, height } = picture;
    const place = this.take(width, height);
    if (!place) return undefined;
    // A node that shows the picture is told when it moves.
    const part = new Texture({ source: this, frame: new Rectangle(place.x, place.y, width, height), dynamic: true });
    this.parts.set(part, { picture, place });
    this.update();
    return part;
  }

  /** Gives the place of a picture to others. What still shows it goes on with a texture of its own. */
  remove(part: Texture): void {
    const { picture: resource, place } = this.parts.get(part) as Part;
    this.parts.delete(part);
    this.free(place);
    part.frame.x = part.frame.y = 0;
    part.source = new ImageSource({ resource });
    part.update();
  }
}

/** The shared pictures; none where no graphics card is told of pictures. */
export const sheets: { isOn: boolean; readonly all: PictureSheet[] } = { isOn: false, all: [] };

async function readPicture(bytes: Uint8Array): Promise<Texture> {
  const { width, height, bitmap } = await device.decode(bytes);
  const source = bitmap ? new ImageSource({ resource: bitmap }) : new TextureSource({ width, height });
  return new Texture({ source });
}

/** Pictures up to this size share textures. */
async function readShared(bytes: Uint8Array, most = SMALL): Promise<Texture> {
  const picture = await readPicture(bytes);
  const { resource, width, height } = picture.source;
  const size = Math.max(width, height);
  if (!sheets.isOn || size > most) return picture;
  const isLarge = size > MIDDLE;
  const alike = sheets.all.filter((sheet) => sheet.isForLarge === isLarge);
  for (const sheet of alike) {
    const part = sheet.add(resource);
    if (part) return part;
  }
  // Most towns fill a little more than one sheet with their small pictures.
  const sheet = new PictureSheet(isLarge, isLarge || !alike.length ? SHEET : SHEET / 2);
  sheets.all.push(sheet);
  return sheet.add(resource) as Texture;
}

function freeSingle(picture: Texture): void {
  if (picture.source instanceof PictureSheet) picture.source.remove(picture);
  else picture.source.unload();
}

/** The small pages of atlases. They stay on their sheets, because what shows a part of them couldn't follow. */
const pages = new Map<string, Texture>();

async function readPage(url: string): Promise<Texture> {
  const known = pages.get(url);
  if (known) return known;
  const picture = await loader.fetch(url);
  if (!picture) throw new Error(`its page ${url.slice(url.lastIndexOf('/') + 1)} is missing`);
  const page = await readShared(picture, MIDDLE);
  if (page.source instanceof PictureSheet) pages.set(url, page);
  // Most of its pictures are also drawn small, and would have rough edges.
  else page.source.autoGenerateMipmaps = true;
  return page;
}

/** Reads the text of an atlas, and the pages beside it. Interface pictures and skeletons share the format. */
export async function readAtlas(bytes: Uint8Array, url: string): Promise<TextureAtlas> {
  const atlas = new TextureAtlas(new TextDecoder().decode(bytes));
  const folder = url.slice(0, url.lastIndexOf('/') + 1);
  await Promise.all(
    atlas.pages.map(async (page) => {
      const { source, frame, uvs } = await readPage(folder + page.name);
      const { x0, y0, x2, y2 } = uvs;
      const texture = SpineTexture.from(source);
      page.texture = texture;
      for (const region of page.regions) {
        region.texture = texture;
        region.x += frame.x;
        region.y += frame.y;
        region.u = x0 + region.u * (x2 - x0);
        region.u2 = x0 + region.u2 * (x2 - x0);
        region.v = y0 + region.v * (y2 - y0);
        region.v2 = y0 + region.v2 * (y2 - y0);
      }
    }),
  );
  return atlas;
}

/** Frees the graphics memory of an atlas. Nodes that still show a part of it load it there again. */
export function freeAtlas(atlas: TextureAtlas): void {
  for (const { texture } of atlas.pages) {
    const { source } = (texture as SpineTexture).texture;
    if (!(source instanceof PictureSheet)) source.unload();
  }
}

/** The pictures of an atlas under their own addresses, which are the names of its regions. */
function* picturesOf(atlas: TextureAtlas): Iterable<readonly [string, Texture]> {
  for (const { name, page, x, y, width, height, degrees, originalWidth, originalHeight } of atlas.regions) {
    if (degrees || originalWidth !== width || originalHeight !== height)
      throw new Error(`${name} is rotated or trimmed in it; pack it without these options`);
    const { source } = (page.texture as SpineTexture).texture;
    yield [name, new Texture({ source, frame: new Rectangle(x, y, width, height) })];
  }
}

loader.reads('image', { read: (bytes) => readShared(bytes), free: freeSingle });
loader.reads('atlas', { read: readAtlas, parts: picturesOf, free: freeAtlas });
