import { game } from '../../core/game.ts';
import { buildingName, nameOf, spoken, text } from '../../core/words.ts';
import { listRow, type Node } from '../../engine/index.ts';
import type { Building } from '../../managers/town/needs.ts';
import { DECORATION } from '../../rules/buildingKinds.ts';
import { COINS, ENERGY, GEMS } from '../../rules/things.ts';
import { type Way, ways, wayToButton } from './ways.ts';

/** The scale at which a building shows that the player is led to. */
export const NEAR = 0.9;

export function buildingOf({ name }: Node): Building | undefined {
  const cell = name.startsWith('building') ? game.BuildingManager.getGridByName(name) : undefined;
  return cell && game.BuildingManager.getUtil('Home')?.getBuildingByGrid(cell.x, cell.y);
}

export const buildingUnder = (node: Node | undefined): Building | undefined =>
  node && (buildingOf(node) ?? buildingUnder(node.parentNode));

/** The place of the visitor to whom a node belongs, from 1 to 3. */
export const visitorOf = ({ name, parentNode }: Node): number =>
  name === 'ClickArea' ? Number(/^Visit_Npc_(\d)$/.exec(parentNode?.name ?? '')?.[1] ?? 0) : 0;

/** The part of a building that is framed, from its front corner. */
export const FACADE = { x: -100, y: -200, width: 200, height: 200 } as const;

/** Buttons outside lists. Each has an entry of the same name in the first spoken list. */
const single = ['OpenChatBtn', 'OpenRoleBtn', 'TaskBtn', 'BigIndex', 'BuildingListBtn'];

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

/** The player's energy in words. While there is plenty, the limit isn't told. */
export function energyWords(): string {
  const { RoleManager: role, JsonTool: tables } = game;
  const most = tables.getExcelData('RoleLevelCfg', role.getLevel())?.energyMax ?? 0;
  const energy = role.getEnergy();
  return energy >= most ? text(72056) : `${energy}/${most}`;
}

const amountOf = (currency: number) => (): string =>
  spoken(
    11703,
    nameOf(game.JsonTool.getExcelData('CurrencyCfg', currency)),
    game.ItemManager.getCurrencyCount(currency),
  );

/** The words for the plates at the upper edge, which have no entries. */
const plates: Readonly<Record<string, () => string>> = {
  'RoleBox.Image_1': () => spoken(10665, game.RoleManager.getScoreByType(1)),
  'RoleBox.Image_2': () => spoken(11703, nameOf(game.JsonTool.getExcelData('CurrencyCfg', ENERGY)), energyWords()),
  'Currency.Image_1': amountOf(COINS),
  'Currency.Image_2': amountOf(GEMS),
  'Image_2.RechargeBtn': amountOf(GEMS),
};

export const wordsOnPlate = ({ name, parentNode }: Node): string | undefined =>
  plates[`${parentNode?.name}.${name}`]?.();

/** A decoration has no entry, but a description. */
export function wordsOfDecoration(node: Node): string | undefined {
  const { data } = buildingOf(node) ?? {};
  if (data?.type !== DECORATION) return;
  return [buildingName(data.id), game.StringUtil.getString('TextBuilding', data.desId)].join(',');
}
