import { addCard, raise } from '../../server/features/cards.ts';
import { rows } from '../../server/turn/tables.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { game } from '../../src/core/game.ts';
import { Show } from '../../src/core/named.gen.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { text } from '../../src/core/words.ts';
import { type Node, stage } from '../../src/engine/index.ts';
import { Cost } from '../../src/panels/shared/costArgs.ts';
import { ITEM } from '../../src/rules/things.ts';
import { learn, newBoard } from '../harness/games.ts';
import type { Player } from '../harness/player.ts';
import { KITCHEN, MAPLE, PAVILION, PICNIC_BASKET, PLUM, TIMBER } from '../harness/things.ts';
import { toBoard, toDock } from '../panels/order/board.ts';

const SUGAR = 101;

type Visit = (player: Player) => unknown;

/** A screen, which takes the place of the main screen. */
const page =
  (key: PanelKey, args?: () => unknown): Visit =>
  () =>
    game.PanelManager.openPanel(key, args?.() as never, 'MainUI', []);

/** A box over the main screen. */
const over =
  (key: PanelKey, args?: () => unknown): Visit =>
  () =>
    game.PanelManager.curCtrl?.openOver(key, args?.() as never);

const item = (id: number) => game.ItemManager.getItem(id);
const house = (kind: number) => game.SceneManager.getBuildingDataById(kind)?.id ?? 0;

const act = (player: Player, does: (turn: Turn) => void) => player.servers.game.act('pat', does);

/** Much of everything, so that numbers are as long as they get. */
export async function enrich(player: Player): Promise<void> {
  act(player, (turn) => {
    const { role } = turn;
    for (const { id } of rows('ItemCfg')) role.items[id] = 1234;
    for (const [i, { id }] of rows('Card').entries())
      if (i % 4 && !role.cards.some(({ card_id }) => card_id === id)) raise(addCard(role, id), 5 + i);
    role.visits.push({ id: 2, plot: true, value: 0, pos: 1, taskType: 0 });
    learn(2, 5)(turn);
    role.info.gameIntro = rows('GameIntro').map(({ tipsGroup }) => tipsGroup);
    turn.send('S2C_Role_SetGameIntro', { gameIntro: role.info.gameIntro });
  });
  await player.wait(100);
}

/** The way to each panel, with something to see on it. */
export const visits: Readonly<Record<PanelKey, Visit>> = {
  MainUI: () => {},
  CreateBuilding: page('CreateBuilding'),
  Invent: page('Invent', () => [SUGAR]),
  Product: page('Product', () => [house(KITCHEN)]),
  UpgradeBuilding: over('UpgradeBuilding', () => [house(KITCHEN)]),
  Stall: page('Stall'),
  Album: page('Album'),
  School: page('School', () => [SUGAR]),
  SelectGame: page('SelectGame', () => [SUGAR]),
  EntertainmentBuilding: page('EntertainmentBuilding', () => [house(PAVILION)]),
  Backpack: page('Backpack', () => 101),
  Mail: page('Mail'),
  Role: page('Role'),
  SelectSkin: page('SelectSkin'),
  // The button also asks for the curves of the day.
  BigIndex: () => game.PanelManager.curCtrl?.onClick({ name: 'BigIndex' }),
  Dialog: over('Dialog', () => [1, [text(Show.leaveGame), text(Show.confirmLeave)]]),
  Dialog_2: over('Dialog_2', () => [3, { data: item(TIMBER) }]),
  RewardDialog: over('RewardDialog', () => [
    {
      reward_currency: [{ currency_id: 102, currency_count: 12_345 }],
      reward_item: [TIMBER, 102004, 402001].map((item_id) => ({ item_id, item_count: 1234 })),
      reward_sub_attributes: [],
    },
  ]),
  Input: over('Input', () => [2, [text(Show.yourName)]]),
  FriendInfo: async (player) => {
    page('Friend')(player);
    await player.wait(0);
    game.SenderService.C2S_Role_Detail({ targetId: MAPLE });
  },
  SpeedUp: over('SpeedUp', () => [6e5, game.ServerTimeManager.serverTime, 0, () => {}]),
  ErrorDialog: over('ErrorDialog', () => 3),
  CostDialog: over('CostDialog', () => [
    game.ItemManager.getListByArray({ types: [ITEM, ITEM], ids: [TIMBER, 101007], counts: [9999, 9999] }),
    Cost.Items,
  ]),
  FunctionOpen: over('FunctionOpen', () => [1, 6]),
  LevelBreak: over('LevelBreak'),
  StarUp: over('StarUp', () => [
    game.CardManager.getCard(PLUM),
    { ...game.CardManager.getCard(PLUM), star: 3, score: 999 },
  ]),
  SelectDialog: over('SelectDialog', () => [item(PICNIC_BASKET), 1]),
  ContainDialog: over('ContainDialog', () => [201002]),
  CardList: page('CardList', () => []),
  CardInfo: page('CardInfo', () => [0, 0, 0]),
  GoodsOrder: (player) => toBoard(player),
  ShipOrder: (player) => toDock(player),
  OrderHelp: page('OrderHelp'),
  BountyOrder: page('BountyOrder'),
  SelectCard: over('SelectCard', () => [1, { index: 0 }]),
  Shop: () => game.SenderService.C2S_OpenMysteriousShop(),
  Recharge: page('Recharge', () => [1]),
  FirstRecharge: over('FirstRecharge'),
  CumulativeActive: page('CumulativeActive'),
  Privilege: page('Privilege'),
  PrivilegeDaily: async (player) => {
    const expired_time = game.ServerTimeManager.serverTime / 1000 + 9e5;
    const card = { privilege_id: 1, expired_time, receive_reward: false };
    player.servers.game.say('S2C_ReceivePrivilegeReward', { privilege_list: [card] });
    await player.wait(0);
    over('PrivilegeDaily')(player);
  },
  ConsecutiveRecharge: async (player) => {
    game.SenderService.C2S_GetContinuousTopUp();
    await player.wait(100);
    page('ConsecutiveRecharge', () => [1, true])(player);
  },
  Pannock: async (player) => {
    page('Pannock')(player);
    await player.wait(0);
    game.PanelManager.closePanelAndOpenParent('PlotDialog');
  },
  TaskList: page('TaskList', () => true),
  VisitTask: page('VisitTask', () => 1),
  VisitTaskList: over('VisitTaskList'),
  CycleTask: page('CycleTask', () => [1]),
  PlotDialog: over('PlotDialog', () => ({ dialogId: 1_100_010 })),
  Friend: page('Friend'),
  Chat: page('Chat'),
  Blacklist: over('Blacklist'),
  Vip: page('Vip'),
  ServerVip: page('ServerVip'),
  Rank: page('Rank', () => [101, 102, 103, 104, 109, 110, 111]),
  HonorRank: page('HonorRank'),
  BountyRank: page('BountyRank'),
  BuildingRank: page('BuildingRank', () => [KITCHEN]),
  GamePlay: over('GamePlay', () => [1004]),
  Setting: page('Setting'),
  CDKInput: over('CDKInput'),
  ShareCode: over('ShareCode', () => ({ invite_count: 3, invite_url: 'https://town.example/invite/8F3K2' })),
  ContactOfficial: over('ContactOfficial'),
  LimitLottery: page('LimitLottery'),
  ActivityLottery: page('ActivityLottery'),
  GameArrow: page('GameArrow', () => [201, 2]),
  GameCard: page('GameCard', () => [SUGAR, 5, 701, 60, JSON.stringify(newBoard(1, 2))]),
  GameBubble: page('GameBubble', () => [901, 4, []]),
  GameClick: page('GameClick', () => [SUGAR, 10001, 3]),
  SevenDaySginIn: page('SevenDaySginIn'),
  ActiveEnterance: over('ActiveEnterance', () => []),
  ActivityList: page('ActivityList', () => ({ type: 0 })),
  BigEvent: page('BigEvent'),
  Synthesis: page('Synthesis'),
  FurnaceSynthesis: page('FurnaceSynthesis', () => [game.SynthesisManager.getRecipeListByTabId(2)[0]]),
  MapPanel: page('MapPanel'),
  // From here on the player has no craft.
  SelectCareer: async (player) => {
    player.servers.game.say('S2C_PushProfessionInfo', { profession_info: [] });
    await player.wait(0);
    page('SelectCareer')(player);
  },
  // These end the game.
  Init: () => {
    game.PanelManager.destroyPanel('Init');
    game.PanelManager.closeAllPanel(false);
    game.BuildingManager.isHidden = true;
    // As at the start, the picture of the page shows behind it.
    (stage.find('root.Scene2D.Bg') as Node).visible = false;
    game.PanelManager.openPanel('Init');
  },
  Load: () => {
    game.PanelManager.closeAllPanel(false);
    game.PanelManager.openPanel('Load');
  },
};
