import { expect, onTestFinished, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { ControlConfig, type PanelKey } from '../../../src/core/PanelConfig.ts';
import type { Node } from '../../../src/engine/index.ts';
import type { NoticeName } from '../../../src/managers/redpoints/notices.ts';
import type { applyInfo } from '../../../src/net/proto.gen.ts';
import {
  initBuildingHomeListByA11y,
  initButtonBoxByA11y,
  initFirstListByA11y,
} from '../../../src/panels/main/entries.ts';
import { type News, Panel } from '../../../src/panels/Panel.ts';
import { BACKPACK, WAREHOUSE } from '../../../src/rules/warehouse.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { leaveHelp } from '../../harness/visit.ts';
import { enrich, visits } from '../../looks/visits.ts';
import { swipeTo } from '../main/town.ts';

/** The nodes that show a dot, each with its path. */
const dotted = (node: Node, path: readonly string[] = []): [string, Node][] =>
  node.nodes
    .filter(({ visible }) => visible)
    .flatMap((child) => (child.name === 'RedPoint' ? [[path.join('.'), node]] : dotted(child, [...path, child.name])));

/** Panels with news. */
const panels = () =>
  (Object.keys(visits) as PanelKey[]).filter((key) => {
    const Ctrl = ControlConfig[key];
    return Ctrl && Object.keys(new Ctrl().news).length;
  });

/** The entries of these nodes say in their own words what the dot means. */
const outspoken = [
  'Product.Production.OpenUpgradeBtn',
  'Album.Album.List_2.Cell.List_3.Cell',
  'EntertainmentBuilding.Box.OpenUpgradeBtn',
  'TaskList.Bg.List_Task.Cell',
  'ActiveEnterance.Box.List.Cell',
];

test('by ear, every entry whose node has a red dot says that there is something new', async () => {
  const player = await Player.blind({ level: 20 });
  await enrich(player);
  vi.spyOn(game.RedPointManager, 'checkRedPoint').mockReturnValue(true);
  const silent = new Set<string>();
  for (const key of panels()) {
    game.PanelManager.closeAllPanel();
    await visits[key](player);
    await player.wait(300);
    await leaveHelp(player);
    for (const [path, node] of dotted(game.PanelManager.curCtrl?.panel as Node)) {
      await player.explore(node);
      if (!player.heard().split('\n').at(-1)?.includes('，')) silent.add(`${key}.${path}`);
    }
  }
  expect([...silent]).toEqual(outspoken);
});

test('on the main screen, each notice marks the entries that lead to it', async () => {
  await Player.blind({ level: 20 });
  const check = vi.spyOn(game.RedPointManager, 'checkRedPoint');
  const told = () => {
    const entries = [initFirstListByA11y, initButtonBoxByA11y, initBuildingHomeListByA11y].flatMap((list) => list());
    game.RedPointManager.handleRedPointByA11y('MainUI', entries);
    return entries.flatMap(({ TTS, RedPointTTS }) => (RedPointTTS ? `${TTS}，${RedPointTTS}` : []));
  };
  check.mockReturnValue(false);
  const always = told();
  const wayTo = (name: NoticeName, ...where: number[]): string => {
    check.mockImplementation((notice, about) => notice === name && String(about ?? '') === String(where));
    const ways = told().filter((entry) => !always.includes(entry));
    return ways.join(' ');
  };
  expect(wayTo('skin')).toBe('Your Profile，new');
  expect(wayTo('nextStage')).toBe('Your Profile，new');
  expect(wayTo('cardStory')).toBe('Staff，new');
  expect(wayTo('applicant')).toBe('Friends，new');
  expect(wayTo('usable', BACKPACK)).toBe('Backpack，new');
  expect(wayTo('bought', WAREHOUSE)).toBe('More，new Warehouse，new');
  expect(wayTo('mail')).toBe('More，new Mail，new');
  expect(wayTo('ribbon')).toBe('Buildings,something waits in 3 houses，a building is finished, cut the ribbon');
  expect(wayTo('land')).toBe('Open new land，a plot can be opened');
  expect(wayTo('worship')).toBe('More，new Honours，new');
});

test('an entry says what is new at the moment when it is read out', async () => {
  const player = await Player.blind({ level: 8 });
  await swipeTo(player, 'Friends');
  const again = async () => {
    await player.swipe('left');
    player.heard();
    await player.swipe('right');
    return player.heard();
  };
  expect(await again()).toBe('Friends');
  player.servers.game.say('S2C_friendApplyNotice', { friend_Apply_info: { roleId: 8 } as applyInfo });
  expect(await again()).toBe('Friends，new');
  game.RedPointManager.removeRedPointInfo('applicant');
  expect(await again()).toBe('Friends');
});

test('a red dot for a node or entry that does not exist is reported as soon as its panel opens', async () => {
  await Player.sighted();
  class Careless extends Panel {
    override readonly news: News = {
      'RoleInfo.DecorationButton': () => true,
      'List_4.Rewards': () => true,
      List_20: () => true,
      'RoleInfo.DecorationBtn': () => true,
      'List_4.Reward': () => true,
      DecorationBtn: { ear: () => true },
    };
  }
  const { Role } = ControlConfig;
  onTestFinished(() => void Object.assign(ControlConfig, { Role }));
  ControlConfig.Role = Careless;
  game.PanelManager.openPanel('Role');
  for (const name of ['DecorationButton', 'Rewards', 'List_20']) expectConsole(name);
});
