import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { buildingName, spoken, text } from '../../core/words.ts';
import { clock, type List, type Node, type Point } from '../../engine/index.ts';
import { awaitsRibbon, type BuildingInfo, finishedIn, workOn } from '../../managers/town/buildingInfo.ts';
import { DECORATION, DOUGH_WORKSHOP, PRODUCTION, SECOND_KITCHEN, SUGAR_STUDIO } from '../../rules/buildingKinds.ts';
import { CRAFT } from '../../rules/careers.ts';
import { bottom, left, type MainButton, right, wordsOf } from './buttons.ts';
import { type Way, ways, wayToButton } from './finding.ts';
import type { MainUICtrl } from './MainUICtrl.ts';

/** Milliseconds for which the hand points. */
const POINT_TIME = 3000;

interface Target {
  /** The words for players who don't see the hand. */
  readonly name: string;
  /** The label on the place. */
  readonly label: string;
  /** The way to its entry, which gets the focus in play by ear. */
  readonly way: Way;
  readonly node: Node;
  /** The point for the hand, from the middle of the node. */
  readonly at?: Point;
  /** The layer of the map to which the node belongs. */
  readonly layer?: Node;
}
type Find = (main: MainUICtrl) => Target | undefined;

const on = (node: Node | undefined, name: string, way: Way, label = name): Target | undefined =>
  node && { node, name, label, way };

const profile: Find = ({ panel }) => on(panel.find('LeftUI.RoleBox.Bottom'), spoken(Say.yourProfile), ways.start);

/** A button in a list, if it is visible now. */
const cell =
  (path: string, button: MainButton): Find =>
  ({ panel }) => {
    const list = panel.find(path) as List | undefined;
    const found = list?.cellAt(list.array.findIndex(({ data }) => data === button));
    return on(found, wordsOf(button), wayToButton(list?.name ?? '', button), text(button.name));
  };

const activities = cell('BottomUI.Bg.List_1', bottom.activities);
const build = cell('RightUI.List_5', right.build);

function building(id = 0): Target | undefined {
  const found = game.BuildingManager.getBuildingDataById(id);
  if (!found) return;
  game.BuildingManager.setViewPortByBuildingId(id);
  const { sprite, data } = found;
  const way = ways.building(found.id);
  const name = buildingName(data.id);
  return { node: sprite, name, label: name, way, at: { x: 0, y: -120 }, layer: sprite.parentNode };
}

const buildings = (test: (building: BuildingInfo) => unknown): BuildingInfo[] =>
  game.SceneManager.getBuildingList().filter((building) => building.buildingId !== SECOND_KITCHEN && test(building));

/** The first kitchen or workshop in which something can be done, or else the first of all. */
const producer =
  (canDo: (building: BuildingInfo) => unknown): Find =>
  () => {
    const all = buildings(({ table }) => table.type === PRODUCTION);
    return building((all.find(canDo) ?? all[0])?.buildingId);
  };

/** The place where the player makes works of a craft, or else the button that builds one. */
function bench(main: MainUICtrl): Target | undefined {
  const [own] = buildings(({ table }) => table.type === PRODUCTION && table.careerId.length === 1);
  return own ? building(own.buildingId) : build(main);
}

/** The house that the main task asks for: its construction, or else the button that begins it. */
function wantedHouse(main: MainUICtrl): Target | undefined {
  return building(game.RoleManager.getMainTaskInfo()?.MainTaskCfgData?.param2) ?? build(main);
}

/** A construction, first a finished one, or else the button that begins one. */
function site(main: MainUICtrl): Target | undefined {
  const all = buildings((building) => building.table.type !== DECORATION && workOn(building));
  const found = all.find(awaitsRibbon) ?? all[0];
  return found ? building(found.buildingId) : build(main);
}

/** The next plot that can be opened. */
function land(): Target | undefined {
  const town = game.BuildingManager.getUtil('Home');
  const button = town?.getUnlockButton();
  const plot = button?.parentNode;
  const root = plot?.parentNode;
  if (root) town?.getDragHandler().setScale(1, { x: root.x + plot.x, y: root.y + plot.y });
  const name = spoken(Say.openNewLand);
  return button && { node: button, name, label: name, way: ways.land, layer: root };
}

/** The places for the rows of "JumpPosition" that name no building. */
const targets: Readonly<Record<number, Find>> = {
  1026: profile,
  1034: wantedHouse,
  1036: cell('BottomUI.Bg.List_1', bottom.more),
  1037: cell('BottomUI.Bg.List_1', bottom.staff),
  1040: () => building(game.CareerManager.getCareerList()[0]?.id === CRAFT.sugar ? SUGAR_STUDIO : DOUGH_WORKSHOP),
  1041: land,
  1042: producer(finishedIn),
  1045: producer(({ id }) => game.SceneManager.checkExpand(id)),
  1046: producer(({ id }) => game.SceneManager.checkLevelUp(id)),
  1047: producer(({ id }) => game.SceneManager.checkDispatch(id)),
  1048: profile,
  1062: producer(({ id }) => game.SceneManager.checkExtraQueue(id)),
  1068: activities,
  1072: activities,
  9004: profile,
  9005: activities,
  9006: ({ panel }) => on(panel.find('RightUI.BigIndex'), text(Show.town), [{ name: 'BigIndex' }]),
  9007: site,
  9008: cell('LeftUI.List_6', left.specials),
  9009: bench,
};

/** Finds the place of a row of "JumpPosition", and moves the map there. */
export function findPlace(main: MainUICtrl, id: number): Target | undefined {
  const jump = game.JsonTool.findRow('JumpPosition', id);
  const find = targets[id];
  return jump && (find ? find(main) : building(jump.BuildId));
}

/** Lets a hand point at a place for a while, in front of all houses. There is only one hand at a time. */
export function pointAt(main: MainUICtrl, { node, at, layer }: Target): void {
  if (main.curCursor) return;
  const cursor = game.RookieManager.addCursor(node, at);
  layer?.lift(cursor);
  main.curCursor = cursor;
  clock.after(POINT_TIME, () => {
    game.RookieManager.removeCursor(cursor);
    main.curCursor = undefined;
  });
}
