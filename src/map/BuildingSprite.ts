import { GlobalConfig } from '../core/GlobalConfig.ts';
import { game } from '../core/game.ts';
import { Picture } from '../core/named.gen.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { area, type Label, type List, Node, Shape, Skeleton } from '../engine/index.ts';
import type { BuildingType } from '../managers/town/buildingType.ts';
import { DECORATION } from '../rules/buildingKinds.ts';
import type { Footprint } from '../rules/ground.ts';
import { BuildingPicture } from './BuildingPicture.ts';
import { Ribbon } from './Ribbon.ts';
import { TILE } from './tile.ts';

const { width: W, height: H } = TILE;

/** The figure of a house on which people work, in "ResourceSpine". */
export const SCAFFOLD = 20002;

/** The buttons for a building that is moved: give up, turn over, confirm. */
const tools = [Picture.cancel, Picture.flip, Picture.confirm];

/** The outline of a house in units of its ground: its width, and its height without and with the tip of the roof. */
const HOUSE = { width: 0.77, walls: 1.45, roof: 1.7 } as const;

/** The colours of the cells under a building that is moved. */
export const FREE = '#00ff003f';
export const TAKEN = '#ff000066';
export const AT_REST = '#0000ff33';

/**
 * The node of a building, which stands on its front corner. Parts that are rarely seen, such as the name or the bar
 * of the construction, are made when they are first needed.
 */
export class BuildingSprite extends Node {
  readonly #type: BuildingType;

  constructor(type: BuildingType) {
    super();
    this.#type = type;
    this.resize(1, 1);
    this.scale.set(type.scaleX ?? 1, type.scaleY ?? 1);
    this.mouseThrough = false;
    this.stretch(type);
    this.#showArt();
  }

  /** Covers this many cells. */
  stretch(size: Footprint): void {
    this.hitArea = area.polygon(...cornersOf(size));
  }

  /** Whether it hides the ground at a point. Decorations do so only while buildings are moved, and in play by ear. */
  hides(x: number, y: number, part: 'walls' | 'roof'): boolean {
    if (this.culled || !this.mouseEnabled) return false;
    const [aside, down] = [(x - this.x) / this.scale.x, (y - this.y) / this.scale.y];
    if (this.#type.type !== DECORATION) return !!this.hitArea?.contains(aside / HOUSE.width, down / HOUSE[part]);
    const isFound = game.AccessHandler.isAccessibility || this.made('gridContainer')?.visible;
    const { width = 0, height = 0 } = (isFound && this.made('Image')) || {};
    return Math.abs(aside) < width / 3 && down < 0 && down > -height;
  }

  /** Shows the cells below the building: in one colour, or each in its own. */
  showCells(size: Footprint, colors: string | readonly string[]): void {
    const cells = this.child('gridContainer') as Shape;
    cells.visible = true;
    if (typeof colors === 'string') cells.drawings = [{ polygon: cornersOf(size), fill: colors }];
    else
      cells.drawings = colors.map((fill, i) => ({
        polygon: cornersOf({ width: 1, height: 1 }, Math.floor(i / size.height), i % size.height),
        fill,
      }));
  }

  override child(name: string): Node | undefined {
    return super.child(name) ?? this.#parts[name]?.();
  }

  /** A part, if it has been made. */
  made(name: string): Node | undefined {
    return super.child(name);
  }

  /** Shows a figure in a part, in place of the last one. */
  animate(part: string, spine: number, animation = 'Idle'): void {
    const figure = this.child(part);
    const url = game.JsonTool.getExcelData('ResourceSpine', spine)?.url;
    if (figure instanceof Skeleton && url) game.AnimationManager.replaceSpine(url, figure, animation);
  }

  #showArt(): void {
    const { imageUrl, spineTable, statusId, type } = this.#type;
    const isFigure = spineTable && type !== DECORATION && !GlobalConfig.EnableLowPerformance;
    const url = isFigure ? spineTable.url : imageUrl;
    const [ending = ''] = /\.\w+$/.exec(url.toLowerCase()) ?? [];
    if (['.png', '.jpg'].includes(ending)) this.#add('Image', new BuildingPicture(url, this.#type));
    else if (['.skel', '.json'].includes(ending)) this.#figure('Building', url, statusId ? `Idle_${statusId}` : 'Idle');
    else if (ending === '.lh') this.#add('Building', game.ResourceManager.make(url) as Node);
    else throw new Error(`Unsupported file type: ${ending}`);
  }

  readonly #parts: Readonly<Record<string, () => Node | undefined>> = {
    gridContainer: () => this.#footprint(),
    List: () => this.#tools(),
    Bar: () => this.#above('Bar', PrefabsConfig[1002], 200),
    Arrow: () => this.#above('Arrow', PrefabsConfig[1003], 300),
    Name: () => this.#name(),
    Ribbon_Cutting_Button: () => this.#ribbon(),
    Building_Anim: () => this.#scaffold(),
    Building_Anim_Image: () => this.#stillScaffold(),
  };

  /** Adds a node that floats over the building, also over other houses in front of it. */
  float<N extends Node>(name: string, node: N): N {
    this.#add(name, node);
    this.parentNode?.lift(node);
    return node;
  }

  #add<N extends Node>(name: string, node: N): N {
    node.name = name;
    return this.add(node);
  }

  #figure(name: string, url: string, animation = 'Idle'): Node {
    const figure = this.#add(name, game.AnimationManager.createSpine(url, this, animation));
    return Object.assign(figure, { x: 0, y: 0, anchorX: 0.5, anchorY: 1, mouseEnabled: false });
  }

  /** Makes a node over the middle of the building, hidden at first. */
  #above(name: string, url: string, height: number): Node | undefined {
    const node = this.#hidden(url, height);
    return node && this.float(name, node);
  }

  #hidden(url: string, height: number): Node | undefined {
    const node = game.ResourceManager.make(url);
    const place = { anchorX: 0.5, x: 0, y: -height - (H / 2) * this.#type.height, visible: false };
    return node && Object.assign(node, place);
  }

  /** The buttons around a building that is being moved. They are above everything. */
  #tools(): Node | undefined {
    const list = this.#hidden(PrefabsConfig[1001], 200) as List | undefined;
    if (!list) return;
    list.array = tools.map((icon, Index) => ({ Icon: uiPicture(icon), Index: `${Index}` }));
    // They grow upwards when the town is far away.
    Object.assign(list, { anchorY: 1, y: list.y + list.height });
    return this.#add('List', list);
  }

  #name(): Node | undefined {
    const board = this.#above('Name', PrefabsConfig.Building_Name, 80);
    const label = board?.nodes[0] as Label | undefined;
    if (label) label.text = game.StringUtil.getString('TextBuilding', this.#type.nameId);
    return board && Object.assign(board, { zOrder: 20, mouseEnabled: false });
  }

  /** The ribbon that the player cuts when the building is finished. */
  #ribbon(): Node | undefined {
    if (this.#type.type === DECORATION) return;
    return Object.assign(this.float('Ribbon_Cutting_Button', new Ribbon()), { y: -42 - H * this.#type.height });
  }

  #scaffold(): Node | undefined {
    const url = game.JsonTool.getExcelData('ResourceSpine', SCAFFOLD)?.url;
    return url ? Object.assign(this.#figure('Building_Anim', url), { visible: false }) : undefined;
  }

  /** Weak machines show a picture of the work. */
  #stillScaffold(): Node | undefined {
    if (!GlobalConfig.EnableLowPerformance) return;
    const picture = this.#add('Building_Anim_Image', new BuildingPicture(uiPicture(Picture.buildingSite), this.#type));
    return Object.assign(picture, { visible: false });
  }

  #footprint(): Shape {
    const cells = this.#add('gridContainer', new Shape());
    return Object.assign(cells, { zOrder: -1, mouseEnabled: false, visible: false });
  }
}

/** The corners of an area that begins this many cells behind the front corner of a building. */
function cornersOf({ width, height }: Footprint, back = 0, aside = 0): number[] {
  const [x, y] = [aside - back, -aside - back];
  const corners = [
    [x, y],
    [x - width, y - width],
    [x + height - width, y - width - height],
    [x + height, y - height],
  ] as const;
  return corners.flatMap(([u, v]) => [(u * W) / 2, (v * H) / 2]);
}
