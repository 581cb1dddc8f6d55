import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import type { Character } from '../town/needs.ts';
import type { VisitTaskInfo } from './TaskManager.ts';

/** The cells where visitors stand, from place 1 on. */
const cells = [
  { x: 22, y: 21 },
  { x: 38, y: 47 },
  { x: 22, y: 33 },
];

/** The part of a figure that a finger can touch. */
const REACH = { width: 100, height: 200 };

function newFigure(name: string, skeleton: number): Character {
  const figure = game.CharacterManager.createCharacter(name);
  figure.init(skeleton);
  figure.addClickArea(REACH.width, REACH.height);
  return figure;
}

/** A hand points at some visitors until they have said what they want. */
function pointAt({ sprite }: Character, { table, HadPlot }: VisitTaskInfo): void {
  const hand = sprite.child('Cursor');
  if (hand) game.RookieManager.removeCursor(hand);
  if (table?.guide && !HadPlot) game.RookieManager.addCursor(sprite);
}

/** Puts the visitors on their places in the town. A figure without a visitor is hidden until the next one comes. */
export function showVisitors(taskAt: (place: number) => VisitTaskInfo | null): void {
  const town = game.BuildingManager.getUtil('Home');
  if (GlobalConfig.EnableLowPerformance || !town) return;
  for (const [i, { x, y }] of cells.entries()) {
    const place = i + 1;
    const name = `Visit_Npc_${place}`;
    const known = game.CharacterManager.getCharacter(name);
    const task = taskAt(place);
    const person = task?.table && game.JsonTool.getExcelData('Profile', task.table.profileId);
    if (known) known.sprite.visible = !!person;
    if (!task || !person) continue;
    known?.upDateSpine(person.spineId);
    const figure = known ?? newFigure(name, person.spineId);
    Object.assign(figure.sprite, town.gridToScreen(x, y), { visible: true, zOrder: x + y - 1 });
    if (!known) town.getGridRoot().parentNode?.add(figure.sprite);
    game.CharacterManager.updateVisitTaskBubble(figure, place);
    pointAt(figure, task);
  }
}
