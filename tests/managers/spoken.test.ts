import { beforeEach, expect, test } from 'vitest';
import type { FocusItem } from '../../src/core/FocusItem.ts';
import { FocusList } from '../../src/core/FocusList.ts';
import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import type { Answers } from '../../src/net/proto.gen.ts';
import { startManagers, tell } from './told.ts';
import '../../src/managers/social/FriendManager.ts';
import '../../src/managers/social/MailManager.ts';
import '../../src/managers/orders/OrderManager.ts';
import '../../src/managers/social/RankManager.ts';

const free = { functionType: [], functionParam: [], costType: [], costId: [], costCount: [] };

beforeEach(async () => {
  await startManagers({
    FunctionOpen: [],
    RoleLevelCfg: [{ id: 1, level: 1, levelReward: 9 }],
    RoleBreakthroughLevelCfg: [{ id: 0, functionType: [1], functionParam1: [1] }],
    PlotTaskCfg: [{ id: 71, taskType: 1 }],
    Building: [
      { id: 2001, type: 1, time: 60 },
      { id: 1004, type: 2 },
      { id: 1005, type: 2 },
      { id: 1031, type: 2 },
    ],
    TabType: [
      { id: 5555, itemType: [102] },
      { id: 1111, itemType: [101] },
    ],
    GoodsCfg: [{ id: 9, rewardType: [2, 2], rewardId: [1, 2] }],
    ShopCfg: [
      { id: 101, type: 1 },
      { id: 102, type: 2 },
    ],
    BuildingLevel: [],
    OrdersEveryDayRewardCfg: [],
    OrdersUnlockCfg: [{ id: 1 }],
    CareerLevel: [{ id: 1001, careerId: 101, level: 1, formulaList: [501], subAttributesMax: 9 }],
    RecipeCfg: [
      { id: 501, professionId: 101, illustratedType: 1 },
      { id: 502, ...free },
    ],
    SubAttributeCfg: [{ id: 1 }],
    SubAttributeSchoolCfg: [{ id: 1, subAttributesId: 1, professionLevel: 1, ...free }],
    ItemCfg: [{ id: 107003 }, { id: 1, itemType: 101 }, { id: 2, itemType: 102 }],
    Card: [{ id: 1, ...free, functionType: [1], functionParam: [9] }],
    CardLevel: [{ id: 1, cardId: 1, level: 1, needExp: 1, ...free }],
    RechargeGoodsCfg: [{ id: 1, rechargeId: 0, dayLimit: 1 }],
  });
});

/** What the player hears of an entry. */
function hear(panel: PanelKey, entry: FocusItem, level = 1, kind?: number): string {
  const list = new FocusList();
  list.curButtonList = [entry];
  game.RedPointManager.handleRedPointByA11y(panel, list.curButtonList, level, kind);
  return list.getTTS();
}

const letter = { mail_id: 1, reward_info: { reward_currency: [{ currency_id: 102, currency_count: 5 }] } };
const medal = {
  S2C_CardList: { card_list: [{ card_id: 1, level: 1 }] },
  S2C_RoleItemPackageInfo: { item_list: [{ item_id: 107003, item_count: 1 }] },
};
const building = { building_seq_id: 1, building_id: 2001, state: 1, build_time: 1 };
const career = { profession: 101, profession_level: 1, sub_attributes: [{ sub_attribute_id: 1 }] };
const help = {
  S2C_GetOrdersList: { orders_list: [{ seq_id: 4, refresh_time: 2 ** 31 }] },
  S2C_OrdersHelpNotice: { seq_id: 4 },
};
const recipes = (recipe_id: number) => ({ unlock_recipe_list: [{ recipe_id, time: 1 }] });

test.each<
  [panel: PanelKey, level: number, name: string, index: number, said: { [K in keyof Answers]?: object }, more: string]
>([
  ['MainUI', 1, 'OpenRoleBtn', 0, { S2C_AddImage: { image_id: 5 } }, 'new'],
  ['MainUI', 1, 'Button_List_1', 0, medal, 'new'],
  ['MainUI', 1, 'Button_List_1', 1, { S2C_friendApplyNotice: { friend_Apply_info: { roleId: 8 } } }, 'new'],
  ['MainUI', 1, 'Button_List_1', 4, { S2C_GetMailList: { mail_list: [letter] } }, 'new'],
  ['MainUI', 1, 'Button_List_6', 0, { S2C_PlotTaskList: { task_id_list: [71] } }, 'new'],
  ['MainUI', 1, 'Button_List_6', 3, help, 'new'],
  [
    'MainUI',
    1,
    'BuildingListBtn',
    0,
    { S2C_PushSceneInfo: { building_info: [building] } },
    'a building is finished, cut the ribbon',
  ],
  ['MainUI', 2, 'Button_List_2', 0, { S2C_GetMailList: { mail_list: [letter] } }, 'new'],
  [
    'MainUI',
    2,
    'Button_List_2',
    5,
    { S2C_GetRankFirstInfo: { rank_first_list: [{ rank_id: 1, rank_role_info: {} }] } },
    'new',
  ],
  ['Role', 2, 'OpenUpgradeBtn', 0, { S2C_RoleInfoResponse: { level: 1, guideId: 1 } }, 'ready for the next stage'],
  ['Role', 2, 'LevelRewardBtn', 0, { S2C_RoleInfoResponse: { level: 1, guideId: 1 } }, 'new'],
  ['Role', 3, 'Button_List_5', 2, { S2C_AddHeadFrame: { frame_image_id: 5 } }, 'new'],
  ['Mail', 1, 'Btn_MailList', 0, { S2C_GetMailList: { mail_list: [letter] } }, 'new'],
])('on the panel %s, level %i, %s %i says so', (panel, level, name, index, said, more) => {
  const entry = () => ({ TTS: 'Entry', gameObj: { name, index } });
  expect(hear(panel, entry(), level)).toBe('Entry');
  for (const [message, record] of Object.entries(said)) tell(message as keyof Answers, record);
  expect(hear(panel, entry(), level)).toBe(`Entry，${more}`);
  expect(hear(panel, entry(), level + 3)).toBe('Entry');
});

test('the list of buildings leads on to the harbour where a ship is back, and to what tells of itself', () => {
  const houses = [1004, 1005, 1031].map((building_id, i) => ({ building_seq_id: i + 1, building_id, level: 1 }));
  tell('S2C_PushSceneInfo', { building_info: houses });
  const places = () =>
    game.SceneManager.getBuildingList().map((data) =>
      hear('MainUI', { TTS: 'Place', gameObj: { name: 'Button_List_Building' }, data }, 3),
    );
  const all = () => hear('MainUI', { TTS: 'Buildings', gameObj: { name: 'BuildingList_A11y' } }, 2);
  expect([all(), ...places()]).toEqual(['Buildings', 'Place', 'Place', 'Place']);
  tell('S2C_PushProfessionInfo', { profession_info: [career] });
  tell('S2C_GetFirstProductsInfo', { first_products_list: [{ recipe_id: 501 }] });
  expect([all(), ...places()]).toEqual(['Buildings，new', 'Place', 'Place', 'Place']);
  tell('S2C_GetShippingOrdersList', { cargo_ship_list: [{ cargo_ship_id: 1, start_time: -1 }] });
  expect(places()).toEqual(['Place', 'Place，new', 'Place']);
});

test('what was bought is heard on the way to it: in the backpack, and behind "More" in the warehouse', () => {
  const way = (): string[] => [
    hear('MainUI', { TTS: 'Backpack', gameObj: { name: 'Button_List_1', index: 2 } }),
    hear('Backpack', { TTS: 'Supplies', gameObj: { name: 'Button_List_1', index: 0 }, data: [101, 1111] }),
    hear('Backpack', { TTS: 'Egg', gameObj: { name: 'Button_List_2', index: 0 }, data: { id: 1, type: 101 } }, 2),
    hear('MainUI', { TTS: 'More', gameObj: { name: 'Button_List_1', index: 4 } }),
    hear('MainUI', { TTS: 'Warehouse', gameObj: { name: 'Button_List_2', index: 1 } }, 2),
    hear('Backpack', { TTS: 'Cookie', gameObj: { name: 'Button_List_2', index: 0 }, data: { id: 2, type: 102 } }, 2),
  ];
  expect(way()).toEqual(['Backpack', 'Supplies', 'Egg', 'More', 'Warehouse', 'Cookie']);
  tell('S2C_CommonShopBuy', { gid: 9 });
  expect(way()).toEqual(['Backpack，new', 'Supplies，new', 'Egg，new', 'More，new', 'Warehouse，new', 'Cookie，new']);
});

test('a shop to look at today is heard in the box and at its tab', () => {
  game.RedPointManager.addRedPointInfo(22);
  const tab = (id: number, type: number) =>
    hear('Shop', { TTS: 'Shop', gameObj: { name: 'Button_List_1' }, data: { id, type } });
  expect(hear('MainUI', { TTS: 'Shops', gameObj: { name: 'Button_List_2', index: 6 } }, 2)).toBe('Shops，new');
  expect([tab(101, 1), tab(102, 2)]).toEqual(['Shop', 'Shop，new']);
});

test('the school tells what its entries are about', () => {
  const entry = (name: string, data?: unknown) => ({ TTS: name, gameObj: { name }, data });
  tell('S2C_PushProfessionInfo', { profession_info: [career] });
  tell('S2C_PushUnlockRecipe', recipes(501));
  tell('S2C_GetFirstProductsInfo', { first_products_list: [{ recipe_id: 501 }] });
  expect([
    hear('School', entry('CareerList_Button', { id: 101 })),
    hear('School', entry('StudyBtn', game.CareerManager.getCareerById(101)), 2),
    hear('School', entry('FirstBtn', { id: 101 }), 2),
    hear('School', entry('FirstBtn', { id: 102 }), 2),
    hear('School', entry('ExeBtn', { id: 502 }), 2),
    hear('School', entry('ExeBtn', { id: 501 }), 2),
    hear('Album', { TTS: 'Cook', gameObj: { name: 'Button_List_1', index: 0 }, data: 101 }),
    hear('Album', { TTS: 'Baker', gameObj: { name: 'Button_List_1', index: 1 }, data: 102 }),
  ]).toEqual([
    'CareerList_Button，reward to collect',
    'StudyBtn，new',
    'FirstBtn，reward to collect',
    'FirstBtn',
    'ExeBtn，new',
    'ExeBtn',
    'Cook，reward to collect',
    'Baker',
  ]);
});

test('the list of activities speaks of its first page alone, and of each pack by its own activity', () => {
  tell('S2C_GetContinuousTopUp', { activities: [{ id: 5, items: [{ id: 1 }, { id: 2, day: [2, 1] }] }] });
  const entry = (index: number, activeId?: number) => ({
    TTS: 'Pack',
    gameObj: { name: 'Button_List_1', index },
    data: { type: 0, activeId },
  });
  const packs = [entry(6), entry(7, 5), entry(7, 6), entry(7), entry(2)];
  const kind = (number: number) => packs.map((each) => hear('ActivityList', { ...each }, 1, number));
  expect(kind(0)).toEqual(['Pack，new', 'Pack，new', 'Pack', 'Pack', 'Pack']);
  expect(kind(1)).toEqual(packs.map(() => 'Pack'));
});

test('an entry says what is new as long as it is; another panel has nothing to say of it', () => {
  const entry = { TTS: 'Profile', gameObj: { name: 'OpenRoleBtn' } };
  tell('S2C_AddImage', { image_id: 5 });
  expect(hear('MainUI', entry)).toBe('Profile，new');
  game.RedPointManager.handleRedPointByA11y('Shop', [entry], 1);
  expect(entry).toHaveProperty('RedPointTTS', 'new');
  game.RedPointManager.removeRedPointInfo(1);
  expect(hear('MainUI', entry)).toBe('Profile');
  game.RedPointManager.handleRedPointByA11y('MainUI', undefined, 1);
});
