import { expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { Image, Label, Node, ProgressBar, Shape } from '../../../src/engine/index.ts';
import type { S2C_GetGlobalCurrency } from '../../../src/net/proto.gen.ts';
import { Player } from '../../harness/player.ts';
import { visit } from '../../harness/visit.ts';

const plain = (texts: string[]) => texts.map((text) => text.replace(/<.*?>/g, ''));

const news: Partial<S2C_GetGlobalCurrency> = {
  level: 2,
  global_currency_list: [{ currency_id: 202, count: 40, level: 3, result: 5000, hotspot: 2345 }],
};

/** The drawings of the chart, without its labels. */
const drawings = (chart: Node) => (chart.nodes[0] as Shape).drawings;

test('by sight, the panel shows three values and their curves, even if the server sends only one', async () => {
  const player = await Player.sighted();
  player.servers.game.say('S2C_GetGlobalCurrency', news);
  await visit(player, 'BigIndex');
  expect(plain(player.texts('Box.List'))).toEqual([
    ...['Taste Level 1', '0/18000 to the next level', 'Base 0', 'Buzz 0.00'],
    ...['Comfort Level 3', '5000/140000 to the next level', 'Base 40', 'Buzz 23.45'],
    ...['Joy Level 1', '0/18000 to the next level', 'Base 0', 'Buzz 0.00'],
  ]);
  expect(player.node<ProgressBar>('Box.List.1.Bar').value).toBeCloseTo(5000 / 140_000);
  expect(player.texts('Box.City')).toEqual(['Town level 2', 'Next: level 3']);
  const houses = () => [1, 2].map((place) => player.node<Image>(`Box.CityBg.House_${place}`).skin);
  const [dock, kitchen] = houses();
  const chart = player.node('Box.LineChart.VectorChart');
  const [labels, frame] = [chart.nodes.length, drawings(chart).length];
  const hot_spots = [
    { index: 144, count: 15_000 },
    { index: 72, count: 6000 },
  ];
  for (let i = 0; i < 3; i++) {
    player.servers.game.say('S2C_GetHotGraph', { hot_graphs: [{ currency_id: 202, hot_spots }] });
    player.servers.game.say('S2C_GetGlobalCurrency', { level: 20 });
    await player.wait(0);
  }
  expect([chart.nodes.length, drawings(chart).length]).toEqual([labels, frame + 2]);
  const [curve, marks] = drawings(chart).slice(-2);
  expect(curve).toMatchObject({ line: [255, 212.5, 480, 105] });
  // They distinguish it from the other curves without the colour.
  expect(marks).toMatchObject({ polygons: [expect.anything(), expect.anything()] });
  expect((player.node('Box.City.CityLabel') as Label).visible).toBe(false);
  // The dock has only one look; the kitchen has grown with the town.
  expect(houses()).toEqual([dock, expect.not.stringMatching(`^$|${kitchen}`)]);
});

test('by ear, the player hears the town, its values with their best hour of the day, and the way to the ranks', async () => {
  const player = await Player.blind();
  const hot_spots = [
    { index: 60, count: 2000 },
    { index: 75, count: 4500 },
    { index: 90, count: 500 },
  ];
  player.servers.game.say('S2C_GetGlobalCurrency', news);
  player.servers.game.say('S2C_GetHotGraph', { hot_graphs: [{ currency_id: 202, hot_spots }] });
  await player.wait(0);
  await visit(player, 'BigIndex');
  for (let i = 0; i < 4; i++) await player.swipe('right');
  const heard = player.heard().split('\n');
  expect(heard[0]).toMatch(/^The town,Town level 2,.*,next: level 3/);
  expect(heard[2]).toBe(
    'Comfort,level 3,buzz 23.45,base 40,grown to 5000,140000 needed for the next level,highest of the day: 45, at 12:00',
  );
  expect(heard[4]).toBe('Ranks');
  await player.explore('Box.List.0');
  expect(player.heard()).toMatch(/(^|\n)Taste,level 1/);
  await player.swipe('left');
  await player.swipe('left');
  game.SenderService.C2S_Role_SetGameIntro({ id: 2031 });
  await player.wait(0);
  await player.doubleTap();
  expect([player.panel, game.PanelManager.curCtrl?.openArgs]).toEqual(['Rank', [102, 109, 110, 111]]);
  await player.swipe('up');
  expect(player.panel).toBe('BigIndex');
});
