import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { buildingName, type FocusItem, nameOf, spoken, text } from '../../core/words.ts';
import { listRow, type Node } from '../../engine/index.ts';
import type { Building } from '../../managers/town/needs.ts';
import { DECORATION } from '../../rules/buildingKinds.ts';
import { COINS, ENERGY, GEMS } from '../../rules/things.ts';
import { bottom, left, type MainButton, right } from './buttons.ts';

/** The identity of an entry in a spoken list, by which it is found again after others have come or gone. */
export type Waypoint = Pick<FocusItem['gameObj'], 'name' | 'index' | 'id'>;

/** The entries that lead to one, and that one. */
export type Way = readonly Waypoint[];

const keyOf = ({ id, index }: Waypoint): number | undefined => id ?? index;

/** Whether two stops are the same entry. A stop without a number is the only one of its name. */
export function isSame(one: Waypoint, other: Waypoint): boolean {
  const [key, otherKey] = [keyOf(one), keyOf(other)];
  return one.name === other.name && (key === undefined || otherKey === undefined || key === otherKey);
}

const buttonIn = (list: string, { index, id }: MainButton): Waypoint => ({ name: `Button_${list}`, index, id });

const buildings: Waypoint = { name: 'BuildingListBtn' };
const allBuildings: Waypoint = { name: 'BuildingList_A11y' };

export const ways = {
  start: [{ name: 'OpenRoleBtn' }],
  task: [{ name: 'TaskBtn' }],
  buildings: [buildings],
  allBuildings: [buildings, allBuildings],
  building: (id: number): Way => [buildings, allBuildings, { name: 'Button_List_Building', id }],
  land: [buildings, { name: 'TerrainUnlockButton' }],
  more: [buttonIn('List_1', bottom.more)],
  visitors: [buttonIn('List_6', left.visitors)],
} as const;

/** The ways to all lists but the first one. */
const above: Readonly<Record<string, Way>> = { List_2: ways.more, List_5: ways.buildings };

/** The way to a button's entry. The button that arranges buildings has none; there the finger finds their list. */
export const wayToButton = (list: string, button: MainButton): Way =>
  button === right.arrange ? ways.allBuildings : [...(above[list] ?? []), buttonIn(list, button)];

export function buildingOf({ name }: Node): Building | undefined {
  const cell = name.startsWith('building') ? game.BuildingManager.getGridByName(name) : undefined;
  return cell && game.BuildingManager.getUtil('Home')?.getBuildingByGrid(cell.x, cell.y);
}

/** The node of the building to which a node belongs, such as a bubble. */
export const houseUnder = (node: Node | undefined): Node | undefined =>
  node && (buildingOf(node) ? node : houseUnder(node.parentNode));

export function buildingUnder(node: Node | undefined): Building | undefined {
  const house = houseUnder(node);
  return house && buildingOf(house);
}

/** The place of the visitor to whom a node belongs, from 1 to 3. */
export const visitorOf = ({ name, parentNode }: Node): number =>
  name === 'ClickArea' ? Number(/^Visit_Npc_(\d)$/.exec(parentNode?.name ?? '')?.[1] ?? 0) : 0;

/** The part of a building that is framed, from its front corner. */
export const FACADE = { x: -100, y: -200, width: 200, height: 200 } as const;

/** Buttons outside lists. Each has an entry of the same name in the first spoken list. */
const single = ['OpenChatBtn', 'OpenRoleBtn', 'TaskBtn', 'BigIndex', 'BuildingListBtn', 'EyeBtn'];

/** The way to the entry that belongs to a node. */
export function findOnScreen(node: Node): Way | undefined {
  const { name } = node;
  const building = buildingOf(node);
  if (building) return ways.building(building.id);
  if (visitorOf(node)) return ways.visitors;
  if (name.startsWith('TerrainUnlockButton')) return ways.land;
  if (single.includes(name)) return [{ name }];
  const [, list] = /^Button_(List_\d)$/.exec(name) ?? [];
  const row = listRow(node);
  return list && row ? wayToButton(list, row.record.data) : undefined;
}

/** The player's energy, and how much comes by itself. Meals may bring more. */
export function energyWords(): string {
  const { RoleManager: role, JsonTool: tables } = game;
  return text(Show.outOf, role.getEnergy(), tables.getExcelData('RoleLevelCfg', role.getLevel())?.energyMax ?? 0);
}

const amountOf = (currency: number) => (): string =>
  spoken(
    Say.nameAndAmount,
    nameOf(game.JsonTool.getExcelData('CurrencyCfg', currency)),
    game.ItemManager.getCurrencyCount(currency),
  );

/** The words for the plates at the upper edge. */
const plates: Readonly<Record<string, () => string>> = {
  'RoleBox.Image_1': () => spoken(Say.playerTotalScore, game.RoleManager.getScoreByType(1)),
  'RoleBox.Image_2': () =>
    spoken(Say.nameAndAmount, nameOf(game.JsonTool.getExcelData('CurrencyCfg', ENERGY)), energyWords()),
  'Currency.Image_1': amountOf(COINS),
  'Currency.Image_2': amountOf(GEMS),
  'Image_2.RechargeBtn': amountOf(GEMS),
};

/** What the player still lacks for a building that stands there from the start. */
export function missingFor(buildingId: number): ReturnType<typeof game.RoleManager.checkCondition> {
  const feature = game.JsonTool.findRow('BuildingInit', buildingId)?.functionOpenId;
  return feature ? game.RoleManager.checkCondition(game.JsonTool.getExcelData('FunctionOpen', feature)) : null;
}

/** The words for what has no entry: the ground, the plates, the decorations and the buildings that aren't open yet. */
export function wordsAt(node: Node): string | undefined {
  if (node.name === 'BuildingRoot') return spoken(Say.ground);
  const { data } = buildingOf(node) ?? {};
  if (!data) return plates[`${node.parentNode?.name}.${node.name}`]?.();
  const missing = missingFor(data.id);
  if (missing && missing !== true) return [buildingName(data.id), missing.tts].join(',');
  if (data.type !== DECORATION) return undefined;
  return [buildingName(data.id), game.StringUtil.getString('TextBuilding', data.desId)].join(',');
}
