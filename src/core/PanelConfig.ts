import type { PanelControl } from './PanelControl.ts';

/** The screens, by the folder of their prefabs. Those that players open most come first, as they are made ahead so. */
const groups = {
  order: ['GoodsOrder', 'ShipOrder', 'OrderHelp', 'BountyOrder', 'SelectCard'],
  task: ['TaskList', 'VisitTask', 'VisitTaskList', 'CycleTask'],
  card: ['CardList', 'CardInfo'],
  common: [
    'Dialog',
    'RewardDialog',
    'Input',
    'FriendInfo',
    'SpeedUp',
    'ErrorDialog',
    'CostDialog',
    'FunctionOpen',
    'LevelBreak',
    'StarUp',
    'SelectDialog',
    'ContainDialog',
  ],
  building: [
    'CreateBuilding',
    'Invent',
    'Product',
    'UpgradeBuilding',
    'Stall',
    'Album',
    'School',
    'SelectGame',
    'EntertainmentBuilding',
  ],
  player: ['Backpack', 'Mail', 'Role', 'SelectSkin', 'SelectCareer', 'BigIndex'],
  shop: ['Shop', 'Recharge', 'FirstRecharge', 'CumulativeActive', 'Privilege', 'PrivilegeDaily', 'ConsecutiveRecharge'],
  dialogue: ['PlotDialog'],
  lottery: ['LimitLottery', 'ActivityLottery'],
  activity: ['SevenDaySginIn', 'ActiveEnterance', 'ActivityList'],
  minigame: ['GameArrow', 'GameCard', 'GameBubble', 'GameClick'],
  social: ['Friend', 'Chat', 'Blacklist'],
  rank: ['Rank', 'HonorRank', 'BountyRank', 'BuildingRank'],
  item: ['Synthesis', 'FurnaceSynthesis'],
  other: ['GamePlay', 'Setting', 'CDKInput', 'ShareCode', 'ContactOfficial'],
  vip: ['Vip', 'ServerVip'],
  map: ['BigEvent'],
  load: ['Load', 'Init', 'Pannock'],
} as const;

type Grouped = (typeof groups)[keyof typeof groups][number];

export type PanelKey = 'MapPanel' | 'MainUI' | 'Dialog_2' | Grouped;

/** The opening arguments of each panel; `src/panels/openings.ts` takes them from the controllers. */
// biome-ignore lint/suspicious/noEmptyInterface: each panel adds its entry
export interface Openings {}

export type ArgsOf<K extends PanelKey> = K extends keyof Openings ? Openings[K] : unknown;

const root = 'resources/prefabs/panel';

/** The prefab of each panel. */
export const PanelConfig = {
  MapPanel: `${root}/MapPanel.lh`,
  MainUI: `${root}/MainUI.lh`,
  // A second dialog of the same kind, so that one can stand over another.
  Dialog_2: `${root}/common/Dialog.lh`,
  ...Object.fromEntries(
    Object.entries(groups).flatMap(([group, keys]) => keys.map((key) => [key, `${root}/${group}/${key}.lh`])),
  ),
} as Readonly<Record<PanelKey, string>>;

/** The controller of each panel; `src/panels/first.ts` and `index.ts` fill it. */
export const ControlConfig: Partial<Record<PanelKey, new () => PanelControl>> = {};
