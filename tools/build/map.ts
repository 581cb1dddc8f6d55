import layers from '../../content/map/home.ts';
import { write } from './files.ts';

const chunk = 16;

/** Layers that the game needs. */
const needed = ['Base', 'LimitWalk'];

/** The town as an endless isometric map in the JSON format of the Tiled editor. */
export function build(): void {
  const missing = needed.filter((name) => !(name in layers));
  if (missing.length) throw new Error(`content/map/home.ts has no layer ${missing.join(', ')}`);
  const map = {
    type: 'map',
    version: '1.10',
    orientation: 'isometric',
    renderorder: 'right-down',
    infinite: true,
    width: layers.Base.width,
    height: layers.Base.height,
    tilewidth: 120,
    tileheight: 60,
    nextlayerid: Object.keys(layers).length + 1,
    nextobjectid: 1,
    tilesets: [],
    layers: Object.entries(layers).map(([name, { width, height, tile }], i) => ({
      type: 'tilelayer',
      id: i + 1,
      name,
      visible: true,
      opacity: 1,
      x: 0,
      y: 0,
      startx: 0,
      starty: 0,
      width,
      height,
      chunks: chunks(width, height, tile),
    })),
  };
  write('resources/map/hometaild.json', JSON.stringify(map));
}

/** The layer in squares. Empty ones are left out. */
function chunks(width: number, height: number, tile: (x: number, y: number) => number) {
  const found = [];
  for (let y = 0; y < height; y += chunk) {
    for (let x = 0; x < width; x += chunk) {
      const data = Array.from({ length: chunk * chunk }, (_, i) => tile(x + (i % chunk), y + Math.floor(i / chunk)));
      if (data.some(Boolean)) found.push({ x, y, width: chunk, height: chunk, data });
    }
  }
  return found;
}
