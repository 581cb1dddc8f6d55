import { game } from '../../core/game.ts';
import { buildingName, nameOf, spoken } from '../../core/words.ts';
import { listRow, type Node } from '../../engine/index.ts';
import { DECORATION } from '../../rules/buildingKinds.ts';
import { COINS, ENERGY, GEMS } from '../../rules/things.ts';
import { energyWords } from './energyWords.ts';
import { buildingOf, visitorOf } from './onMap.ts';
import { type Way, ways, wayToButton } from './ways.ts';

/** A building stands on its front corner; this is the part of it that is framed. */
export const FACADE = { x: -100, y: -200, width: 200, height: 200 } as const;

/** Buttons outside lists. Each has an entry of its name in the first spoken list. */
const single = ['OpenChatBtn', 'OpenRoleBtn', 'TaskBtn', 'BigIndex', 'BuildingListBtn'];

/** The way to the entry that belongs to something on the screen. */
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

/** What the plates at the upper edge say. They have no entries. */
const plates: Readonly<Record<string, () => string>> = {
  'RoleBox.Image_1': () => spoken(10665, game.RoleManager.getScoreByType(1)),
  'RoleBox.Image_2': () => spoken(11703, nameOf(game.JsonTool.getExcelData('CurrencyCfg', ENERGY)), energyWords()),
  'Currency.Image_1': amountOf(COINS),
  'Currency.Image_2': amountOf(GEMS),
  'Image_2.RechargeBtn': amountOf(GEMS),
};

/** What is heard of something that shows the player how much they have. */
export const wordsOnPlate = ({ name, parentNode }: Node): string | undefined =>
  plates[`${parentNode?.name}.${name}`]?.();

/** A decoration has nothing to offer, and no entry; but it says what it is like. */
export function wordsOfDecoration(node: Node): string | undefined {
  const { data } = buildingOf(node) ?? {};
  if (data?.type !== DECORATION) return;
  return [buildingName(data.id), game.StringUtil.getString('TextBuilding', data.desId)].join(',');
}
