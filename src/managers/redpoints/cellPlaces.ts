import { game } from '../../core/game.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { TierState } from '../../rules/tiers.ts';
import { ItemType } from '../items/ItemType.ts';
import type { DotOptions, Place } from './dots.ts';
import { due, mainButtons, news } from './news.ts';

/** What a cell shows: the record that filled it, and the one behind that if there is one. */
// biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
type CellRule = (record: any, cell: any) => boolean | readonly Place[];

/** The cells of most bars and tabs are known by their index: the row's, unless the record has one. */
const byIndex =
  (rules?: Readonly<Record<number, () => boolean>>): CellRule =>
  (_, { index }) =>
    !!rules?.[index]?.();

/** Where cells are much wider than their pictures, the dot belongs to the picture. */
const atPicture =
  (isDue: CellRule): CellRule =>
  (record, cell) => [{ due: !!isDue(record, cell), on: 'Image', look: { layout: { right: -6, top: -6 } } }];

/** A banner that says "new", in "ResourceUI". */
const NEWS = 10980;

/** Where the picture of a product ends in the album. */
function productCorner({ itemId, imageType }: Tables['RecipeCfg']): DotOptions['position'] {
  const type = game.JsonTool.findRow('ItemCfg', itemId)?.itemType;
  if (type === ItemType.Tessary_Item) return imageType === 1 ? { x: 155, y: 84 } : { x: 145, y: 34 };
  return type === ItemType.Modrell_Item ? { x: 145, y: 0 } : undefined;
}

/** The places of the dots in lists, by panel and list. */
export const cellPlaces: Partial<Record<PanelKey, Readonly<Record<string, CellRule>>>> = {
  MainUI: {
    List_1: atPicture(byIndex(mainButtons.List_1)),
    List_2: atPicture(byIndex(mainButtons.List_2)),
    List_5: byIndex(mainButtons.List_5),
    List_6: byIndex(mainButtons.List_6),
  },
  Role: {
    List_1: byIndex({ 0: news.role }),
    List_4: ({ level }) => [{ due: due(5, level), on: 'Reward' }],
    List_5: byIndex({ 0: () => due(1), 1: () => due(2), 2: () => due(3), 3: () => due(4) }),
    List_6: ({ id }) => due(1, id),
    List_7: ({ id }) => due(2, id),
    List_10: ({ id }) => due(3, id),
    List_12: ({ id }) => due(4, id),
  },
  // What somebody can gain stands on the card itself.
  CardList: { List_2: ({ id }) => due(11, id) || due(12, [id]) },
  CardInfo: {
    List_1: ({ id }, { index }) => (index === 0 && news.card(id)) || (index === 1 && due(12, [id])),
    ListStory: ({ cardId, order }: Tables['CardStoryCfg']) => [{ due: due(12, [cardId, order]), on: 'Open.RewardBtn' }],
  },
  Backpack: {
    List_1: news.goods,
    List_2: (_, { redPointData }) => news.goods(redPointData),
  },
  Mail: { List_1: ({ mail_id }) => due(13, mail_id) },
  CreateBuilding: {
    List_1: (type) => due(15, [type]) || due(14, [type]),
    List_2: ({ id }) => due(15, [null, id]) || due(14, [null, id]),
  },
  EntertainmentBuilding: { List_4: ({ isReady }) => [{ due: isReady, on: 'Box_Reward' }] },
  ShipOrder: {
    List_1: ({ cargoShipId = 0 }) => [
      ...[1, 2, 3, 4].map((order) => ({
        due: due(17, [cargoShipId, order]),
        on: `Owned.Order_${order}`,
        key: `Demand_${order}`,
      })),
      { due: due(18, cargoShipId), on: 'Owned.Button_List_1', key: 'Reward' },
    ],
  },
  OrderHelp: {
    List_1: byIndex({ 1: () => due(19) }),
    List_2: ({ seqId }) => due(19, seqId),
  },
  Shop: { List_1: news.shop },
  TaskList: { List_Task: (task) => due(24, task) },
  Friend: { List_1: byIndex({ 1: () => due(26) }) },
  HonorRank: { List_1: ({ rankId }) => [{ due: due(27, rankId), on: 'Button_List_Worship' }] },
  Album: {
    List_1: (career) => due(34, [career]),
    // The cells behind the last recipe are empty.
    List_3: (_, { careerId, data }) =>
      !!data && [{ due: due(34, [careerId, data.id]), look: { position: productCorner(data) } }],
  },
  School: { List_7: (_, { careerId, formulaId }) => due(31, [careerId, formulaId]) },
  Invent: { List_5: (_, { careerId, formulaId }) => due(31, [careerId, formulaId]) },
  CumulativeActive: {
    List_1: (_, { index }) => [{ due: due(index === 0 ? 38 : 39), look: { layout: { right: 25, top: 0 } } }],
    List_2: ({ type }) => [{ due: type === TierState.Ready, on: 'Type1.Button' }],
  },
  ActivityList: {
    List_1: (entry, { index }) => [
      {
        due: entry.type === 0 && news.activity(index, entry),
        look: { customImg: uiPicture(NEWS), layout: { right: -6, top: -29 } },
      },
    ],
  },
};
