import { describe, expect, test } from 'vitest';
import { game } from '../../../src/core/game.ts';
import type { Material } from '../../../src/managers/items/SynthesisManager.ts';
import { type Load, putIn } from '../../../src/panels/item/furnace.ts';
import { Player } from '../../harness/player.ts';
import { change } from '../../harness/rows.ts';
import { FISH, SHRIMP, THREAD } from '../../harness/things.ts';
import { visit } from '../../harness/visit.ts';

const SHELLS = 121002;
const AMBER = 121004;
const SHELL_CHARM = 107012;
const YARN = 101005;
const FEATHERS = 101006;
const PICKAXE = 101013;

const lines = (player: Player) => player.heard().split('\n');

// ---- recipes ----

describe('a direct recipe', () => {
  test('by ear, what can be made comes first, and one double tap makes it', async () => {
    const player = await Player.blind({ coins: 2500, items: { [SHELLS]: 5, [AMBER]: 5 } });
    await visit(player, 'Synthesis');
    player.heard();
    await player.doubleTap();
    await player.swipe('right');
    await player.swipe('right');
    expect(lines(player).map((line) => line.split(',').slice(0, 2))).toEqual([
      ['Shell Charm', 'ready to make'],
      ['Amber Charm', 'ready to make'],
      ['Festival Mask', 'not ready yet'],
    ]);
    await player.swipe('right');
    await player.doubleTap();
    expect([player.panel, game.ItemManager.getItem(SHELL_CHARM)?.count]).toEqual(['RewardDialog', 1]);
    await player.doubleTap();
    expect(lines(player).at(-1)).toMatch(/^Amber Charm,ready to make/);
    // One of each is all that can be made.
    await player.swipe('right');
    expect(player.heard()).toMatch(/^Shell Charm,not ready yet.*,Made: 1 of 1,No more can be made$/);
  });

  test('by sight, a recipe is grey while a coin is missing, and can only be made up to its limit', async () => {
    const player = await Player.sighted({ coins: 499, items: { [SHELLS]: 20 } });
    await visit(player, 'Synthesis');
    const recipe = 'Bg_2.List_2.0';
    await player.tap(`${recipe}.Button_List_2`);
    expect([player.node(`${recipe}.Bg`).gray, player.texts('Bg_2.NeedItem').length]).toEqual([true, 3]);
    await player.tap('Bg_2.SynthesisBtn');
    expect([player.sent(), player.toasts()]).toEqual([[], ['Some materials are missing']]);
    await player.change(({ give }) => void give([{ kind: 1, id: 102, count: 501 }]));
    await player.tap(`${recipe}.Button_List_2`);
    expect(player.node(`${recipe}.Bg`).gray).toBe(false);
    await player.tap('Bg_2.SynthesisBtn');
    expect(player.asked('C2S_CombinationRequest')).toMatchObject({
      combination_tab_cfg_id: 1,
      combination_cfg_id: 102001,
    });
    expect(player.texts(recipe)).toContain('Made: 1 of 1');
    player.sent();
    await player.tap('Bg_2.SynthesisBtn');
    expect([player.sent(), player.toasts().at(-1)]).toEqual([[], 'No more can be made']);
  });

  test('by sight, the button keeps to the chosen recipe, even when another one has moved to the top', async () => {
    const player = await Player.sighted({ coins: 2500, items: { [SHELLS]: 5, [AMBER]: 5 } });
    await visit(player, 'Synthesis');
    await player.change(({ pay }) => void pay([{ kind: 2, id: SHELLS, count: 5 }]));
    game.PanelManager.curCtrl?.renew();
    expect(player.texts('Bg_2.List_2.0')).toContain('Amber Charm');
    await player.tap('Bg_2.SynthesisBtn');
    expect([player.sent(), player.toasts()]).toEqual([[], ['Some materials are missing']]);
  });
});

// ---- the furnace ----

describe('what the furnace holds', () => {
  const [A, B, C, D] = [1, 2, 3, 4];
  const put = (room: [kinds: number, units: number], step: number, has: number, ...ids: number[]) => {
    let load: Load = [];
    for (const id of ids) {
      const result = putIn(
        load,
        { type: 2, id, count: step, havingCount: has },
        { maxPutTypeCount: room[0], maxPutCount: room[1] },
      );
      if (typeof result === 'string') return result;
      load = result.load;
    }
    return load.map(({ id, count }: Material) => [id, count]);
  };

  test.each([
    [
      'a new kind replaces the oldest one',
      put([2, 2], 1, 9, A, B, C),
      [
        [B, 1],
        [C, 1],
      ],
    ],
    ['a full load of one kind replaces that of another', put([1, 15], 15, 20, A, B), [[B, 15]]],
    [
      'more kinds than allowed fit in as long as there is room',
      put([1, 15], 15, 5, A, B, C),
      [
        [A, 5],
        [B, 5],
        [C, 5],
      ],
    ],
    [
      'small amounts fill the furnace, whatever they add up to',
      put([1, 15], 15, 4, A, B, C, D),
      [
        [A, 3],
        [B, 4],
        [C, 4],
        [D, 4],
      ],
    ],
    ['units of another kind make room, not those of the same kind', put([3, 4], 2, 9, A, B, A), [[A, 4]]],
    [
      'only as many of the oldest units go as necessary',
      put([3, 5], 3, 9, A, B, C),
      [
        [B, 2],
        [C, 3],
      ],
    ],
    ['nothing more fits in when it is full of the same kind', put([2, 2], 1, 9, A, A, A), 'full'],
    ['nothing more goes in when the player has no more of the kind', put([2, 5], 2, 3, A, A, A), 'none left'],
  ])('%s', (_, result, expected) => {
    expect(result).toEqual(expected);
  });
});

describe('the furnace', () => {
  const odds = { [THREAD]: 3, [YARN]: 1, [FEATHERS]: 1 };

  test('by sight, the materials decide the chances, and those that the player has left stay in the furnace', async () => {
    const player = await Player.sighted({ items: odds });
    await visit(player, 'Synthesis');
    await player.tap('List_1.1.Button_List_1');
    expect(player.texts('Bg_2.List_2.0.Item')).toEqual(['5%']);
    // The first recipe is chosen already.
    await player.tap('Bg_2.SynthesisBtn');
    const chances = () => player.texts('Main.NeedItem.Prob.List_3').filter((text) => text.endsWith('%'));
    const put = (place: number) => player.tap(`Main.List_2.${place}.Item.Button_List_2`);
    await put(0);
    expect(chances()).toEqual(['95%', '5%']);
    player.sent();
    await player.tap('Main.SynthesisBtn');
    expect([player.sent(), player.toasts()]).toEqual([[], ['Put in 1 more']]);
    await put(1);
    await put(2);
    expect(chances()).toEqual(['47.5%', '47.5%', '5%']);
    await player.tap('Main.NeedItem.List_1.0.Button_List_1');
    await put(0);
    await player.tap('Main.SynthesisBtn');
    expect(player.asked('C2S_CombinationRequest')).toEqual({
      combination_tab_cfg_id: 2,
      combination_cfg_id: 101001,
      materials_info: [
        { type: 2, id: FEATHERS, count: 1 },
        { type: 2, id: THREAD, count: 1 },
      ],
    });
    expect([game.ItemManager.getItem(THREAD)?.count, game.ItemManager.getItem(FEATHERS)]).toEqual([2, undefined]);
    const loaded = () => player.texts('Main.NeedCount').join().replace(/<.*?>/g, '');
    expect(loaded()).toBe('1/2');
    // As if a reply had been lost.
    await player.change(({ pay }) => void pay([{ kind: 2, id: THREAD, count: 2 }]));
    game.PanelManager.curCtrl?.renew();
    expect(loaded()).toBe('0/2');
    await player.tap('BackButton');
    expect(player.texts('Title')).toEqual(['Workshop: Furnace']);
  });

  test('by sight, what was put in last can be taken out at once, however many kinds there are', async () => {
    const player = await Player.sighted({ items: { [FISH]: 3, 401022: 3, 401005: 3, 401026: 3, 401008: 3 } });
    await visit(player, 'Synthesis');
    await player.tap('List_1.1.Button_List_1');
    await player.tap('Bg_2.SynthesisBtn');
    for (let place = 0; place < 5; place++) await player.tap(`Main.List_2.${place}.Item.Button_List_2`);
    const loaded = () => player.texts('Main.NeedCount').join().replace(/<.*?>/g, '');
    expect(loaded()).toBe('15/15');
    await player.tap('Main.NeedItem.List_1.4.Button_List_1');
    expect(loaded()).toBe('12/15');
  });

  test('by ear, a recipe says what it may bring with luck, and "Make it" says the most likely result', async () => {
    const player = await Player.blind({ items: { [PICKAXE]: 2, [SHRIMP]: 10 } });
    await visit(player, 'Synthesis');
    await player.swipe('right');
    await player.doubleTap();
    expect(lines(player).at(-1)).toMatch(/^Tool Swap,ready to make,with luck 1 Invitation,takes 2 .*,you have 2,/);
    await player.doubleTap();
    await player.swipe('right');
    await player.swipe('right');
    for (let i = 0; i < 2; i++) await player.doubleTap();
    await player.swipe('right');
    expect(lines(player).at(-1)).toBe('Make it,1 Axe, chance 95 percent,ready to make');
  });

  test('by ear, a recipe that was made as often as it may be is no longer ready', async () => {
    const player = await Player.blind({ items: { [FISH]: 30 } });
    change('CombinationCfg', 101000, { limitCount: 1 });
    await visit(player, 'Synthesis');
    await player.swipe('right');
    await player.doubleTap();
    await player.doubleTap();
    await player.swipe('left');
    await player.swipe('left');
    await player.doubleTap();
    await player.swipe('right');
    expect(lines(player).at(-1)).toMatch(/^Make it,.*,ready to make$/);
    // Makes it, and closes the reward.
    for (let i = 0; i < 2; i++) await player.doubleTap();
    await player.swipe('left');
    expect(lines(player).at(-1)).toMatch(/^Make it,.*,No more can be made$/);
    player.sent();
    await player.doubleTap();
    expect([player.heard(), player.sent()]).toEqual(['No more can be made', []]);
  });

  test('by ear, the focus stays on the material, and a double tap takes it out again', async () => {
    const player = await Player.blind({ items: { [FISH]: 5, 401022: 5, 401005: 5, 401026: 5 } });
    await visit(player, 'Synthesis');
    await player.swipe('right');
    await player.doubleTap();
    await player.doubleTap();
    expect(lines(player).at(-1)).toBe('The furnace is empty. Put in 15 things');
    await player.swipe('right');
    for (let i = 0; i < 3; i++) {
      await player.swipe('right');
      await player.doubleTap();
    }
    expect(lines(player).at(-1)).toMatch(/^5 .* put in,in the furnace now: 5 .*,5 .*,5 .*,ready to make/);
    await player.explore('Main.NeedItem.List_1.0.Button_List_1');
    await player.doubleTap();
    expect(lines(player).at(-1)).toMatch(/^Taken out: 5 /);
    await player.doubleTap();
    await player.doubleTap();
    expect(lines(player).at(-1)).toMatch(/^Taken out: 5 /);
  });
});
