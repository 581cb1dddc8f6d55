import { game } from '../../core/game.ts';
import { buildingName, nameOf, spoken } from '../../core/words.ts';
import { listRow, type Node } from '../../engine/index.ts';
import { DECORATION } from '../../rules/buildingKinds.ts';
import { COINS, ENERGY, GEMS } from '../../rules/things.ts';
import { energyWords } from './energyWords.ts';
import { buildingOf, visitorOf } from './onMap.ts';
import { type Way, ways, wayToButton } from './ways.ts';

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

/** The words for a plate with one of the player's amounts. */
export const wordsOnPlate = ({ name, parentNode }: Node): string | undefined =>
  plates[`${parentNode?.name}.${name}`]?.();

/** A decoration has no entry, but a description. */
export function wordsOfDecoration(node: Node): string | undefined {
  const { data } = buildingOf(node) ?? {};
  if (data?.type !== DECORATION) return;
  return [buildingName(data.id), game.StringUtil.getString('TextBuilding', data.desId)].join(',');
}
