import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { make, type Node, type NodeSpec, stage } from '../../src/engine/index.ts';
import { Texts } from '../../tools/build/prefabs/texts.ts';
import { faultsOf } from '../../tools/panel/faults.ts';
import { Player } from '../harness/player.ts';
import { newStage } from '../harness/stage.ts';
import { learnAll } from '../panels/main/town.ts';
import { enrich, visits } from './visits.ts';

/** Milliseconds after which everything that slides in has come to rest. */
const REST = 1000;

/** The width of a page's dark edge. */
const RIM = 4;

test.each(new Texts().languages)('every panel can be read and pressed: %s', async (language) => {
  const player = await Player.sighted({ language, level: 30, coins: 123_456, gems: 98_765 });
  await enrich(player);
  const found: Record<string, string[]> = {};
  for (const [key, visit] of Object.entries(visits)) {
    await visit(player);
    await player.wait(REST);
    const faults = await faultsOf(game.PanelManager.curCtrl?.panel as Node);
    if (player.panel !== key) faults.push(`${player.panel} is in front`);
    if (faults.length) found[key] = faults;
    game.PanelManager.closeAllPanel();
    await player.wait(0);
  }
  expect(found).toEqual({});
});

test.each([
  ['the skills of somebody', 'CardInfo', 'List_1.1.Button_List_1'],
  ['somebody who is yet to come', 'CardList', 'List.List_2.2.Button_List_2'],
] as const)('a page behind the first one can be read and pressed, too: %s', async (_, key, button) => {
  const player = await Player.sighted({ level: 10 });
  await learnAll(player);
  await visits[key](player);
  await player.tap(button);
  await player.wait(REST);
  expect(await faultsOf(game.PanelManager.curCtrl?.panel as Node)).toEqual([]);
});

test('a page hides the town from its first moment, while it is still growing', async () => {
  const player = await Player.sighted();
  game.PanelManager.openPanel('Backpack', 101, 'MainUI', []);
  await player.time.advance(0);
  const page = game.PanelManager.curCtrl?.panel as Node;
  const [sheet] = page.nodes as [Node];
  expect(page.scale.x).toBeLessThan(1);
  expect(sheet.toStage(RIM, 0).x).toBeLessThanOrEqual(0);
  expect(sheet.toStage(sheet.width - RIM, 0).x).toBeGreaterThanOrEqual(stage.width);
});

const words = (name: string, fields: object): NodeSpec => ({ type: 'Label', name, text: name, x: 100, ...fields });
const button = (name: string, y: number, height: number): NodeSpec => ({ type: 'Button', name, y, width: 200, height });

test('the check finds what is hard to see, to read or to press', async () => {
  newStage();
  const screen = make({
    type: 'Node',
    name: 'Screen',
    width: 720,
    height: 1560,
    nodes: [
      words('Plain', { color: '#271607', y: 100 }),
      words('Pale', { color: '#c9b27a', y: 200 }),
      words('Rimmed', { color: '#ffffff', stroke: 6, strokeColor: '#000000', y: 300 }),
      { type: 'Node', gray: true, nodes: [words('Disabled', { color: '#c9b27a', y: 350 })] },
      words('Under', { color: '#271607', y: 400 }),
      words('Over', { color: '#271607', y: 405 }),
      words('Outside', { color: '#271607', x: 680, y: 500 }),
      words('undefined', { color: '#271607', y: 600 }),
      button('Large', 700, 100),
      button('Crossing', 760, 100),
      button('Small', 900, 40),
    ],
  });
  stage.root.add(screen);
  expect(await faultsOf(screen)).toEqual([
    'Screen.Pale "Pale" has too little contrast: 2.0',
    'Screen.undefined "undefined" shows a missing value or code',
    `Screen.Outside "Outside" doesn't fit into its row or the screen`,
    'Screen.Over "Over" overlaps Screen.Under "Under"',
    'Screen.Small is too small for a finger',
    'Screen.Crossing overlaps Screen.Large',
  ]);
});
