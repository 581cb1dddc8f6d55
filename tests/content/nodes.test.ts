import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { ControlConfig, PanelConfig, type PanelKey } from '../../src/core/PanelConfig.ts';
import type { NodeSpec } from '../../src/engine/index.ts';
import type { Actions } from '../../src/panels/Panel.ts';
import { Player } from '../harness/player.ts';

const prefabs: Record<string, NodeSpec> = JSON.parse(readFileSync('resources/prefabs/all.json', 'utf8'));

/** Entries of the spoken lists that no node stands for, by panel. */
const heard: Readonly<Partial<Record<PanelKey, string>>> = {
  ActivityLottery: 'ProBtn CostTTS CardTTS',
  Album: 'IsLockBtn DetailBtn',
  Backpack: 'RepeatBtn',
  BigEvent: 'SelectListBtn RepeatBtn',
  BigIndex: 'List_A11y',
  BountyOrder: 'ItemBtn TaskBtn TaskRewardBtn RiskBtn ChanceBtn YieldBtn',
  BountyRank: 'RankListButton MyRankButton TimeLabel RewardTimeBtn',
  BuildingRank:
    'RankListButton MyRankButton TimeLabel RewardBtn CloseButton QueryBtn_2 RewardTimeBtn Present Button_List_3 BuildingBtn TipsBtn',
  CDKInput: 'InputBtn',
  CardInfo: 'InfoArea CurrentArea SkillTitle SpeakGainBtn',
  Chat: 'TextInput_SendMessage WorldChatButton SystemChatButton ChatContent_Text FriendChatButton',
  ConsecutiveRecharge: 'GetAllBtn PacksBtn DaysBtn',
  CycleTask: 'RewardBtn TimeBtn',
  Dialog: 'NumberSelect',
  Dialog_2: 'NumberSelect',
  EntertainmentBuilding: 'BtnStory BtnBuildInfo BtnStory2 BtnBuildInfo2',
  Friend:
    'ItemBtn GiftBtn GiftDataBtn RepeatTTS RepeatBtn Button_List_A11y_1 MyFriendButton SendAndReceiveButton Button_List_A11y_MyFriend ApplyFriendButton RecommendFriendButton FindFriendButton Button_List_A11y_ApplyFriend Button_List_A11y_RecommendFriend TextInput_FindFriend',
  FriendInfo: 'BaseInfo CareerInfo BuildingInfo',
  GoodsOrder: 'Button_All_Order',
  HonorRank: 'OpenRoleInfoButton',
  Input: 'InputBtn',
  Invent: 'RepeatBtn',
  LimitLottery: 'RewardButton RightBtnList RepeatTTS RightButton_1 RightButton_10',
  Load: 'SpeedBtn InputBtn',
  Mail: 'Btn_MailList Btn_MailContent',
  MainUI:
    'BuildingList_A11y Button_List_Building TerrainUnlockButton BuildingFixButton BuildingSpeedUpBtn Ribbon_Cutting_Button',
  OrderHelp: 'Record',
  Pannock: 'PlayButton BackButton',
  PlotDialog: 'RepeatButton IdleButton',
  Product: 'ConditionBtn OrderListBtn PostBtn RepeatBtn',
  Rank: 'RankListButton MyRankButton TimeLabel RewardTimeBtn',
  Role: 'RepeatBtn UpgradeConditionBtn',
  School: 'CareerList_Button FormulaBtn LeftPageBtn RightPageBtn ExeBtn1 UpgradePerTTS UpgradeRewardTTS RepeatBtn',
  SelectGame: 'ChooseBtn',
  Setting:
    'AllMusicBtn AllPositionBtn AllOperationBtn ChangeMusicBtn ChangeEffectBtn ChangeVoiceBtn ChangeSpeedBtn RepeatBtn BlackMaskButton',
  SevenDaySginIn: 'BaseReward ExtraReward OverButton',
  ShipOrder: 'Load',
  Shop: 'ItemBtn GiftBtn GiftDataBtn ItemListBtn',
  Stall: 'ItemInfoBtn OpenCommonButton RepeatTTS ProfitRepeat SpineSound',
  Vip: 'Header',
};

/** Nodes that code puts there while the panel is open. */
const made = /^(ClickBox|Bubble_Node)_\d+$/;

/** The names of all nodes of a prefab, also those of prefabs in it and in the cells of lists. */
function* namesIn(spec: NodeSpec): Iterable<string> {
  const { name, nodes = [], cell, source = '' } = spec as NodeSpec & { cell?: NodeSpec; source?: string };
  if (name) yield name;
  for (const node of [...nodes, cell, prefabs[source]]) if (node) yield* namesIn(node);
}

test('every node that does something in a panel is there; what is only heard stands above', async () => {
  await Player.sighted();
  const missing = Object.entries(ControlConfig).flatMap(([key, Control]) => {
    const { actions = {} } = new Control() as unknown as { actions?: Actions };
    const names = new Set(namesIn(prefabs[PanelConfig[key as PanelKey]] as NodeSpec));
    const isThere = (name: string) => names.has(name) || names.has(name.replace(/^Button_/, ''));
    const only = heard[key as PanelKey]?.split(' ') ?? [];
    return Object.keys(actions)
      .filter((name) => !isThere(name) && !only.includes(name) && !made.test(name))
      .map((name) => `${key} has no node ${name}`);
  });
  expect(missing).toEqual([]);
});
