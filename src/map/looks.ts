import { GlobalConfig } from '../core/GlobalConfig.ts';
import { game } from '../core/game.ts';
import type { Tables } from '../core/tables.gen.ts';
import { frames, type Image, random, Skeleton } from '../engine/index.ts';
import type { BuildingInfo } from '../managers/town/buildingInfo.ts';
import { buildingPicture } from '../managers/town/buildingType.ts';
import { ENTERTAINMENT, PRODUCTION } from '../rules/buildingKinds.ts';
import { PRODUCING } from '../rules/production.ts';
import type { Building } from './Building.ts';
import { BuildingPicture } from './BuildingPicture.ts';
import type { BuildingSprite } from './BuildingSprite.ts';

/** A cat that sleeps in buildings without workers, in "ResourceSpine". */
const CAT = 20054;

/** An animation over a building's picture. It plays once, pauses, and plays again. */
class Passing extends Skeleton {
  /** In milliseconds. */
  pause = 0;

  /** Each house waits for a different time at first, so that they don't move alike. */
  constructor(wait: number) {
    super();
    this.loop = false;
    this.rate = 0;
    frames.once(wait, this, () => Object.assign(this, { rate: 1 }));
    this.on('end', () => frames.once(this.pause, this, () => this.play(this.animation, false)));
  }
}

/** Shows the looks of a building at its level, and whether anybody works there. */
export function showLooks({ sprite, data }: Building, info: BuildingInfo, level: Tables['BuildingLevel']): void {
  const { type } = info.table;
  const isWorking = info.productionLine.some((line) => line.productQueue.some(({ state }) => state === PRODUCING));
  const isIdle = type === PRODUCTION && !isWorking;
  const { imageId, spineId, compositeSpineId, statusId, intervalSpineTime } = level;
  const doing = (what: 'Idle' | 'Make') => (statusId ? `${what}_${statusId}` : what);
  const isWeak = GlobalConfig.EnableLowPerformance;

  hide(sprite, 'Image', 'Building', 'Interval_Spine', 'Product_Idle_Spine');
  if (spineId && !isWeak) play(figureOf(sprite, 'Building'), spineId, doing(isWorking ? 'Make' : 'Idle'));
  else showPicture(sprite, data, imageId);
  if (isWeak || !(spineId || compositeSpineId)) return;
  if (isIdle) {
    const cat = Object.assign(figureOf(sprite, 'Product_Idle_Spine'), { x: -116, y: -19, zOrder: 1 });
    cat.scale.set(0.75);
    play(cat, CAT, 'Idle');
  } else if (!spineId) {
    const wait = type === ENTERTAINMENT ? 1000 + Math.floor(2001 * random()) : 0;
    const passing = figureOf(sprite, 'Interval_Spine', () => new Passing(wait)) as Passing;
    Object.assign(passing, { pause: 1000 * intervalSpineTime, zOrder: 1 });
    play(passing, compositeSpineId, doing('Make'));
  }
}

function hide(sprite: BuildingSprite, ...parts: string[]): void {
  for (const part of parts) {
    const node = sprite.made(part);
    if (node) node.visible = false;
  }
}

function showPicture(sprite: BuildingSprite, size: Building['data'], id: number): void {
  const skin = buildingPicture(id);
  const picture = (sprite.made('Image') as Image | undefined) ?? sprite.add(new BuildingPicture(skin, size), 0);
  Object.assign(picture, { name: 'Image', visible: true, skin });
}

/** A moving part of a building, made when it is first needed. */
function figureOf(sprite: BuildingSprite, name: string, create = () => new Skeleton()): Skeleton {
  const known = sprite.made(name) as Skeleton | undefined;
  if (known) return known;
  const figure = sprite.add(create());
  figure.resize(1, 1);
  return Object.assign(figure, { name, anchorX: 0.5, anchorY: 1, mouseEnabled: false });
}

function play(figure: Skeleton, id: number, animation: string): void {
  const url = game.JsonTool.getExcelData('ResourceSpine', id)?.url;
  if (url) game.AnimationManager.replaceSpine(url, figure, animation);
}
