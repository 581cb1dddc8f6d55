const ui = 'resources/prefabs/ui';

/** All prefabs in one file, and the tables of the first screens in another. */
export const PREFABS = 'resources/prefabs/all.json';
export const FIRST_TABLES = 'resources/excel/first.json';

/** Tile maps, loaded with the data tables. */
export const MapConfig = { Home: 'resources/map/hometaild.json' } as const;

/** Prefabs that aren't panels themselves. */
export const PrefabsConfig = {
  1001: `${ui}/building/BuildingList.lh`,
  1002: `${ui}/building/ProgressBar.lh`,
  1003: `${ui}/building/SelectArrow.lh`,
  1004: `${ui}/common/TipsBox.lh`,
  1005: `${ui}/common/TipsText.lh`,
  1006: `${ui}/Button.lh`,
  PlaceEgg: `${ui}/pannock/Egg.lh`,
  ChatContent_Head: `${ui}/chat/ChatContent_Head.lh`,
  ChatContent_Text: `${ui}/chat/ChatContent_Text.lh`,
  Rookie_Cursor: `${ui}/rookie/Cursor.lh`,
  Rookie_TipsBox: `${ui}/rookie/TipsBox.lh`,
  Building_Bubble: `${ui}/building/Bubble.lh`,
  Small_Task_Bubble: `${ui}/task/SmallBubble.lh`,
  Long_Task_Bubble: `${ui}/task/LongBubble.lh`,
  Building_Level: `${ui}/building/Level.lh`,
  Loading: `${ui}/common/Loading.lh`,
  MiniGame_Bubble: `${ui}/minigame/Game_Bubble.lh`,
  Task_Finish: `${ui}/task/TaskFinish.lh`,
  MiniGame_ClickBox: `${ui}/minigame/ClickBox.lh`,
  Event_EventTime: `${ui}/event/EventTime.lh`,
  Building_Name: `${ui}/building/Name.lh`,
  BigIndexAnim: `${ui}/other/BigIndexAnim.lh`,
  Notice: `${ui}/common/Notice.lh`,
  RewardDesBox: `${ui}/order/RewardDesBox.lh`,
  ButtonName: `${ui}/common/ButtonName.lh`,
} as const;

const atlasesOf = (...folders: readonly string[]): string[] =>
  folders.map((folder) => `resources/image/${folder}/Atlas_${folder.replaceAll('/', '_')}.atlas`);

/** Atlases that the first screens need. */
export const AtlasConfig = {
  Atlas_load: 'resources/image/load/Atlas_load.atlas',
  Atlas_UI_gydiban: 'resources/image/UI/gydiban/Atlas_UI_gydiban.atlas',
} as const;

/** The pictures of boxes and buttons. */
export const KIT = 'resources/image/kit/Atlas_kit.atlas';

/** The pictures of a new player's first screens and days at the stall, in the order in which they are seen. */
export const StallPictures = [
  'resources/image/backdrop/page.png',
  ...atlasesOf('sign'),
  'resources/image/character/sesame.png',
  ...atlasesOf('character', 'backdrop', 'item', 'character/bust', 'game/pancake', 'craft'),
];

/** The pieces of ground under the houses. Even the smallest screen shows all of them first. */
const ground = [1, 2, 3, 4, 5, 6].flatMap((row) =>
  [5, 6, 7].map((column) => `resources/image/map/town_${row}_${column}.png`),
);

/** Pictures of the town, and of the buttons over it. */
export const TownPictures = [...atlasesOf('main', 'town'), ...ground];

/** Atlases of the screens that players open most from there, and of things that appear in the town. */
export const ScreenAtlases = atlasesOf(
  'item',
  'sign',
  'feature',
  'character',
  'look',
  'tab',
  'card',
  'character/bust',
  'craft',
  'event',
  'effect',
  'banner',
  'backdrop',
);
