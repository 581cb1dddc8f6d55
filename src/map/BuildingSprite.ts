import { GlobalConfig } from '../core/GlobalConfig.ts';
import { game } from '../core/game.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { area, type Label, type List, make, Node, type NodeSpec, Shape, Skeleton } from '../engine/index.ts';
import { type BuildingType, DECORATION } from '../managers/town/buildingType.ts';
import type { Footprint } from '../rules/ground.ts';
import { BuildingPicture } from './BuildingPicture.ts';
import { TILE } from './tile.ts';

const { width: W, height: H } = TILE;

/** The figure of a house on which people work, in "ResourceSpine". */
export const SCAFFOLD = 20002;

/** What can be done with a building that is moved, in "ResourceUI": give up, turn over, confirm. */
const tools = [10151, 10148, 10150];

/** The colours of the cells under a building that is moved. */
export const FREE = '#00ff003f';
export const TAKEN = '#ff000066';
export const AT_REST = '#0000ff33';

/**
 * The node of a building. It stands on its front corner. What is only seen now and then, such as its name or the bar
 * of its construction, is made when somebody first looks for it.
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

  /** Covers so many cells. */
  stretch({ width, height }: Footprint): void {
    const corners = [
      [0, 0],
      [-width, -width],
      [height - width, -width - height],
      [height, -height],
    ] as const;
    this.hitArea = area.polygon(...corners.flatMap(([x, y]) => [(x * W) / 2, (y * H) / 2]));
    const cells = super.child('gridContainer') as Shape | undefined;
    if (cells) drawCells(cells, { width, height });
  }

  override child(name: string): Node | undefined {
    return super.child(name) ?? this.#parts[name]?.();
  }

  /** A part that has been made, or nothing. */
  made(name: string): Node | undefined {
    return super.child(name);
  }

  /** Shows a figure in place of the one that this part has shown. */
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
    else if (ending === '.lh') this.#prefab('Building', url);
    else throw new Error(`Unsupported file type: ${ending}`);
  }

  readonly #parts: Readonly<Record<string, () => Node | undefined>> = {
    gridContainer: () => this.#footprint(this.#type),
    List: () => this.#tools(),
    Bar: () => this.#above('Bar', PrefabsConfig[1002], 200),
    Arrow: () => this.#above('Arrow', PrefabsConfig[1003], 300),
    Name: () => this.#name(),
    Building_Anim: () => this.#scaffold(),
    Building_Anim_Image: () => this.#stillScaffold(),
  };

  #add<N extends Node>(name: string, node: N): N {
    node.name = name;
    return this.add(node);
  }

  #prefab(name: string, url: string): Node | undefined {
    const prefab = game.ResourceManager.getRes<NodeSpec>(url);
    return prefab && this.#add(name, make(prefab));
  }

  #figure(name: string, url: string, animation = 'Idle'): Node {
    const figure = this.#add(name, game.AnimationManager.createSpine(url, this, animation));
    return Object.assign(figure, { x: 0, y: 0, anchorX: 0.5, anchorY: 1, mouseEnabled: false });
  }

  /** Something that floats over the middle of the building, hidden at first. */
  #above(name: string, url: string, height: number): Node | undefined {
    const node = this.#prefab(name, url);
    return (
      node && Object.assign(node, { anchorX: 0.5, x: 0, y: -height - (H / 2) * this.#type.height, visible: false })
    );
  }

  #tools(): Node | undefined {
    const list = this.#above('List', PrefabsConfig[1001], 200) as List | undefined;
    if (list) list.array = tools.map((icon, Index) => ({ Icon: uiPicture(icon), Index: `${Index}` }));
    return list;
  }

  #name(): Node | undefined {
    const board = this.#above('Name', PrefabsConfig.Building_Name, 80);
    const label = board?.nodes[0] as Label | undefined;
    if (label) label.text = game.StringUtil.getString('TextBuilding', this.#type.nameId);
    return board && Object.assign(board, { zOrder: 20, mouseEnabled: false });
  }

  #scaffold(): Node | undefined {
    const url = game.JsonTool.getExcelData('ResourceSpine', SCAFFOLD)?.url;
    return url ? Object.assign(this.#figure('Building_Anim', url), { visible: false }) : undefined;
  }

  /** Weak machines show a picture of the work. */
  #stillScaffold(): Node | undefined {
    if (!GlobalConfig.EnableLowPerformance) return;
    const picture = this.#add('Building_Anim_Image', new BuildingPicture(uiPicture(11160), this.#type));
    return Object.assign(picture, { visible: false });
  }

  /** A diamond for each cell, from the front corner backwards. */
  #footprint({ width, height }: Footprint): Shape {
    const cells = this.#add('gridContainer', new Shape());
    drawCells(cells, { width, height });
    return Object.assign(cells, { y: -H, zOrder: -1, mouseEnabled: false, visible: false });
  }
}

/** Draws the cells of a building anew, all of them free. */
function drawCells(on: Shape, { width, height }: Footprint): void {
  on.drawings = Array.from({ length: width * height }, (_, n) => {
    const [i, j] = [Math.floor(n / height), n % height];
    const [x, y] = [((j - i) * W) / 2, ((1 - i - j) * H) / 2];
    return { polygon: [x, y - H / 2, x + W / 2, y, x, y + H / 2, x - W / 2, y], fill: FREE };
  });
}
