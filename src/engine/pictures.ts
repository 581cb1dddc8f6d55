import { SpineTexture, TextureAtlas } from '@esotericsoftware/spine-pixi-v8';
import { ImageSource, Rectangle, Texture, TextureSource } from 'pixi.js';
import { device } from './device.ts';
import { loader } from './loader.ts';

async function readPicture(bytes: Uint8Array): Promise<Texture> {
  const { width, height, bitmap } = await device.decode(bytes);
  const source = bitmap ? new ImageSource({ resource: bitmap }) : new TextureSource({ width, height });
  return new Texture({ source });
}

/** Reads the text of an atlas, and the pages beside it. Interface pictures and skeletons share the format. */
export async function readAtlas(bytes: Uint8Array, url: string): Promise<TextureAtlas> {
  const atlas = new TextureAtlas(new TextDecoder().decode(bytes));
  const folder = url.slice(0, url.lastIndexOf('/') + 1);
  await Promise.all(
    atlas.pages.map(async (page) => {
      const picture = await device.read(folder + page.name);
      if (!picture) throw new Error(`its page ${page.name} is missing`);
      page.setTexture(SpineTexture.from((await readPicture(picture)).source));
    }),
  );
  return atlas;
}

/** Frees the graphics memory of an atlas. Nodes that still show a part of it load it there again. */
export function freeAtlas(atlas: TextureAtlas): void {
  for (const page of atlas.pages) (page.texture as SpineTexture).texture.source.unload();
}

/** The pictures of an atlas under their own addresses, which are the names of its regions. */
function* picturesOf(atlas: TextureAtlas): Iterable<readonly [string, Texture]> {
  for (const { name, page, x, y, width, height, degrees, originalWidth, originalHeight } of atlas.regions) {
    if (degrees || originalWidth !== width || originalHeight !== height)
      throw new Error(`${name} lies turned or trimmed in it`);
    const { source } = (page.texture as SpineTexture).texture;
    yield [name, new Texture({ source, frame: new Rectangle(x, y, width, height) })];
  }
}

loader.reads('image', { read: readPicture, free: (picture) => picture.source.unload() });
loader.reads('atlas', { read: readAtlas, parts: picturesOf, free: freeAtlas });
