import { game } from '../../core/game.ts';
import { MapConfig } from '../../core/resourceLists.ts';
import { type Drawing, make, Node, type NodeSpec } from '../../engine/index.ts';
import { DistanceCalculator, Zone } from './DistanceCalculator.ts';

export interface TiledObject {
  readonly name: string;
  readonly visible?: boolean;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly rotation?: number;
  readonly ellipse?: boolean;
  readonly point?: boolean;
  readonly properties?: readonly { readonly name: string; readonly value: unknown }[];
}

/** The parts of a Tiled map that the trial reads. */
export interface TiledFile {
  readonly width: number;
  readonly height: number;
  readonly tilewidth: number;
  readonly tileheight: number;
  readonly layers: readonly {
    readonly name: string;
    readonly type: string;
    readonly objects?: readonly TiledObject[];
  }[];
}

const RED = '#ff0000';
const BLUE = '#0000ff';

function lookOf({ width, height, ellipse, point }: TiledObject): { zone?: Zone; drawings: Drawing[] } {
  if (point) return { drawings: [] };
  if (!ellipse) return { zone: Zone.Rectangle, drawings: [{ rect: [0, 0, width, height], fill: BLUE }] };
  if (width === height) return { zone: Zone.Circle, drawings: [{ circle: [0, 0, width / 2], fill: RED }] };
  const polygon = Array.from({ length: 48 }, (_, i) => (i * Math.PI) / 24).flatMap((angle) => [
    (Math.cos(angle) * width) / 2,
    (Math.sin(angle) * height) / 2,
  ]);
  return { zone: Zone.Ellipse, drawings: [{ polygon, fill: RED }] };
}

/** A map whose object layers become zones that notice the character. */
export class TiledMap {
  layers: TiledFile['layers'] = [];
  /** As large as the map. */
  node!: Node;
  #player?: Node;
  readonly zones: DistanceCalculator[] = [];

  /** Nothing for a map that the client doesn't have. */
  async createTiledMap(key: string, parent: Node, scale = 1): Promise<TiledMap | undefined> {
    const url = (MapConfig as Readonly<Record<string, string>>)[key];
    const file = url && (await game.ResourceManager.load<TiledFile>(url));
    if (!file) return;
    this.layers = file.layers;
    this.node = parent.add(Object.assign(new Node(), { name: key }));
    this.node.resize(file.width * file.tilewidth, file.height * file.tileheight);
    this.node.scale.set(scale);
    return this;
  }

  setPlayer(player: Node): void {
    this.#player = player;
  }

  initAllObjectLayer(done?: () => void): void {
    for (const { name, type } of this.layers) if (type === 'objectgroup') this.initObjectLayer(name);
    done?.();
  }

  initObjectLayer(name: string, done?: () => void): void {
    const layer = this.layers.find((layer) => layer.name === name);
    if (layer?.type !== 'objectgroup') return console.warn(`Layer:${name} is not objectgroup`);
    for (const object of layer.objects ?? []) this.#addZone(object);
    done?.();
  }

  /** The properties that the map's author has written on an object. */
  getCustomProperties(layerName: string, objectName: string): Record<string, unknown> {
    const layer = this.layers.find(({ name }) => name === layerName);
    const object = layer?.objects?.find(({ name }) => name === objectName);
    return Object.fromEntries((object?.properties ?? []).map(({ name, value }) => [name, value]));
  }

  #addZone(object: TiledObject): void {
    const { name, visible = true, x, y, width, height, rotation = 0, ellipse } = object;
    const { zone, drawings } = lookOf(object);
    const node = this.node.add(make({ type: 'Shape', name, visible, drawings } as NodeSpec));
    node.resize(width, height);
    node.x = x + (ellipse ? width / 2 : 0);
    node.y = y + (ellipse ? height / 2 : 0);
    node.angle = rotation;
    if (zone && this.#player) this.zones.push(node.attach(new DistanceCalculator(this.#player, this.node, zone)));
  }
}
