import { parse } from 'node:path';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { GlobalConfig } from '../../src/core/GlobalConfig.ts';
import { game, newGame } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { type Image, List, make, type Node, type NodeSpec, tweens } from '../../src/engine/index.ts';
import { due } from '../../src/managers/redpoints/news.ts';
import type { News } from '../../src/panels/Panel.ts';
import type { Services } from '../core/services.ts';
import { startManagers, tell } from './startManagers.ts';
import '../../src/managers/services.ts';

let services: Services;
const red = () => game.RedPointManager;
const enter = (role_id: number, server_id = 3) => tell('S2C_RoleInfoResponse', { server_id, role_id, guideId: 1 });

beforeEach(async () => {
  services = await startManagers({
    FunctionOpen: [],
    RoleLevelCfg: [{ id: 0 }],
    RoleBreakthroughLevelCfg: [{ id: 0, functionType: [1], functionParam1: [1] }],
    ItemCfg: [
      { id: 107003 },
      { id: 1, itemType: 108 },
      { id: 2, itemType: 109 },
      { id: 3, itemType: 101 },
      { id: 4, itemType: 206, canUse: true },
      { id: 5, itemType: 206, canUse: true },
    ],
    TabType: [{ id: 5555, itemType: [108, 109] }],
    GoodsCfg: [{ id: 9, rewardType: [2, 2], rewardId: [1, 3] }],
    OrderMainBodyCfg: [],
    OrdersUnlockCfg: [1, 2].map((id) => ({ id, shippingNum: 4 })),
    OrdersCfg: [
      { id: 1, costType: [], costId: [], costCount: [] },
      { id: 2, costType: [1], costId: [102], costCount: [1] },
    ],
    CurrencyCfg: [{ id: 102 }],
    RecipeCfg: [501, 502, 503].map((id) => ({ id, illustratedType: 1, professionId: 101 })),
  });
  enter(7);
});

/** A node for each name of a path, one within the other. */
const at = (path: string): NodeSpec =>
  path.split('.').reduceRight<NodeSpec[]>((nodes, name) => [{ type: 'Node', name, nodes }], [])[0] as NodeSpec;

const list = (name: string, cell: NodeSpec[] = []): NodeSpec => ({
  type: 'List',
  name,
  width: 100,
  height: 300,
  repeatX: 1,
  cell: { type: 'Node', width: 100, height: 100, nodes: cell },
});

/** A panel that draws its lists as all panels do. */
class StandIn {
  readonly panel: Node;

  constructor(
    readonly name: PanelKey,
    readonly news: News,
    ...nodes: NodeSpec[]
  ) {
    this.panel = make({ type: 'Node', name: `${name}View`, width: 720, height: 1560, nodes });
    this.panel.on('drawn', (cell: Node) => red().handleRedPoint(this, cell));
  }

  /** Draws a list, with these rows or as it was. */
  draw(name: string, rows?: readonly object[]): List {
    const found = this.panel.find<List>(name) as List;
    if (rows) found.array = rows;
    else found.refresh();
    return found;
  }

  /** The places of the dots. Cells are named by their row. */
  dots(node: Node = this.panel, path: readonly (string | number)[] = []): string[] {
    const shown = node.nodes.filter((child) => child.visible);
    return shown.flatMap((child) => {
      if (child.name === 'RedPoint') return [path.join('.')];
      return this.dots(child, [...path, node instanceof List ? (node.indexOf(child) ?? '') : child.name]);
    });
  }
}

/** Whether each of two skins is new. */
const newSkins = () => [801, 802].map((id) => red().checkRedPoint('skin', id));

test('a new skin has a red dot for this role on this device, until it is looked at', () => {
  expect(newSkins()).toEqual([false, false]);
  tell('S2C_AddImage', { image_id: 802 });
  expect(newSkins()).toEqual([false, true]);

  newGame();
  enter(7);
  expect(newSkins()).toEqual([false, true]);
  enter(8);
  expect(red().checkRedPoint('skin')).toBe(false);
  enter(7, 4);
  expect(red().checkRedPoint('skin')).toBe(false);
  enter(7);
  red().removeRedPointInfo('skin', 802);
  expect(newSkins()).toEqual([false, false]);
});

test('the device stores the dots of each role, and only when they change', () => {
  const { stored } = services.devices;
  const record = () => JSON.parse(stored.get('RedPointInfo_3_7') ?? 'null');
  red().checkRedPoint(1);
  red().removeRedPointInfo(1, 5);
  expect([...stored.keys()].filter((key) => key.startsWith('RedPoint'))).toEqual([]);

  tell('S2C_AddImage', { image_id: 5 });
  tell('S2C_AddImage', { image_id: 5 });
  tell('S2C_AddImage', { image_id: 6 });
  expect(Object.entries(record())).toEqual([
    ['roleImageList', [5, 6]],
    ['roleHeadList', []],
    ['roleHeadFrameList', []],
    ['chatBubbleList', []],
    ['firstOpenCommonShop', []],
    ['firstOpenTimeLimitShop', []],
    ['firstOpenMysteriousShop', []],
    ['firstOpenRecharge', false],
    ['friendApplyList', []],
  ]);
  stored.delete('RedPointInfo_3_7');
  tell('S2C_AddImage', { image_id: 5 });
  red().removeRedPointInfo(1, 9);
  red().addRedPointInfo(26, 9);
  expect(record()).toBeNull();
  red().removeRedPointInfo(1);
  expect(record().roleImageList).toEqual([]);
});

test('dots that the device does not store are gone when the connection ends', () => {
  const known = () => [2, 26].map((notice) => red().checkRedPoint(notice, 5));
  for (const notice of [2, 26]) red().addRedPointInfo(notice, 5);
  expect(known()).toEqual([true, true]);
  red().clearAll();
  expect(known()).toEqual([true, false]);
});

test.each(['{"roleImageList":[5', '[5]', 'null'])('a damaged record is replaced by a new one: %s', (text) => {
  services.devices.stored.set('RedPointInfo_3_8', text);
  enter(8);
  expect(red().checkRedPoint(1)).toBe(false);
  tell('S2C_AddImage', { image_id: 5 });
  expect(red().checkRedPoint(1, 5)).toBe(true);
});

test('an older record may lack a list', () => {
  services.devices.stored.set('RedPointInfo_3_8', '{"roleHeadList":[4]}');
  enter(8);
  expect([red().checkRedPoint(1), red().checkRedPoint(2, 4)]).toEqual([false, true]);
  tell('S2C_AddImage', { image_id: 5 });
  expect(services.devices.stored.get('RedPointInfo_3_8')).toBe('{"roleHeadList":[4],"roleImageList":[5]}');
});

test('looking at one thing clears only its own dot, but some kinds are cleared all together', () => {
  for (const id of [5, 6]) for (const notice of [2, 19]) red().addRedPointInfo(notice, id);
  tell('S2C_RoleItemPackageInfo', { item_list: [4, 5].map((item_id) => ({ item_id, item_count: 1 })) });
  tell('S2C_CommonShopBuy', { gid: 9 });
  red().removeRedPointInfo(2, 5);
  red().removeRedPointInfo(19, 5);
  red().removeRedPointInfo(25, [102, 1]);
  red().removeRedPointInfo(35, 4);
  const left = (notice: number, ...about: unknown[]) => about.filter((each) => red().checkRedPoint(notice, each));
  expect(left(2, 5, 6)).toEqual([6]);
  expect(left(19, 5, 6)).toEqual([]);
  expect(left(25, [102], [101])).toEqual([[101]]);
  expect(left(35, [101, null, 4], [101, null, 5])).toEqual([[101, null, 5]]);
  red().clearUseItemList();
  red().removeRedPointInfo(2);
  expect([left(2, null), left(35, [])]).toEqual([[], []]);
});

const letters = (...ids: readonly number[]) => {
  const reward_info = { reward_currency: [{ currency_id: 102, currency_count: 5 }] };
  tell('S2C_GetMailList', { mail_list: ids.map((mail_id) => ({ mail_id, reward_info })) });
};

test('a cell that is reused while the list scrolls shows the dot of its new row', () => {
  letters(2, 7);
  const mails = new StandIn('Mail', { List_1: ({ mail_id }) => due('mail', mail_id) }, list('List_1'));
  const rows = mails.draw(
    'List_1',
    Array.from({ length: 20 }, (_, mail_id) => ({ data: { mail_id } })),
  );
  expect(mails.dots()).toEqual(['List_1.2']);
  const cell = rows.cellAt(2);
  rows.scrollTo(7);
  expect(rows.cellAt(7)).toBe(cell);
  expect(mails.dots()).toEqual(['List_1.7']);
  rows.scrollTo(8);
  expect(mails.dots()).toEqual([]);
  rows.scrollTo(0);
  expect(mails.dots()).toEqual(['List_1.2']);
  letters(1);
  mails.draw('List_1');
  expect(mails.dots()).toEqual(['List_1.1']);
});

test('visible cells get their new dots without being drawn again, and a dot that stays goes on shaking', async () => {
  letters(1, 2);
  const mails = new StandIn('Mail', { List_1: ({ mail_id }) => due('mail', mail_id) }, list('List_1'));
  const rows = mails.draw(
    'List_1',
    [0, 1, 2].map((mail_id) => ({ data: { mail_id } })),
  );
  const draw = vi.fn();
  rows.render = draw;
  await services.time.advance(2900);
  letters(0, 2);
  red().handleRedPoint(mails);
  expect([mails.dots(), draw.mock.calls]).toEqual([['List_1.0', 'List_1.2'], []]);
  await services.time.advance(200);
  expect([0, 2].map((row) => tweens.moves(rows.cellAt(row)?.child('RedPoint') as Node))).toEqual([false, true]);
});

test('a dot stays on its node until its key is removed, or the node is gone', () => {
  const [first, second] = [make(at('First')), make(at('Second'))] as [Node, Node];
  const marked = () => [first, second].map((node) => !node.destroyed && !!node.child('RedPoint'));
  red().addRedPoint('StoryReward1', first);
  red().addRedPoint('StoryReward1', second);
  expect(marked()).toEqual([true, false]);
  first.destroy();
  red().addRedPoint('StoryReward1', second);
  expect(marked()).toEqual([false, true]);
  red().removeRedPoint('StoryReward1');
  red().removeRedPoint('StoryReward1');
  expect(marked()).toEqual([false, false]);
});

test('a dot sits in the upper right corner and shakes every three seconds', async () => {
  const button = make({ type: 'Node', width: 200, height: 80 });
  const dot = (options?: Parameters<typeof game.RedPointManager.addRedPoint>[2]) => {
    red().removeRedPoint('Button');
    red().addRedPoint('Button', button, options);
    return button.child('RedPoint') as Node;
  };
  const corner = ({ x, y, scale }: Node) => [x, y, scale.x];
  expect(corner(dot({ scale: 0.5, position: { x: 155, y: 84 } }))).toEqual([155, 84, 0.5]);
  expect(corner(dot({ layout: { right: -6, top: -29 } }))).toEqual([206, -29, 1]);
  const point = dot();
  expect(corner(point)).toEqual([198, 2, 1]);

  await services.time.advance(2990);
  expect(tweens.moves(point)).toBe(false);
  await services.time.advance(100);
  expect(tweens.moves(point)).toBe(true);
  await services.time.advance(500);
  expect([tweens.moves(point), point.x]).toEqual([false, 198]);
});

test('on a slow device dots keep still', async () => {
  GlobalConfig.EnableLowPerformance = true;
  onTestFinished(() => {
    GlobalConfig.EnableLowPerformance = false;
  });
  const button = make({ type: 'Node' });
  red().addRedPoint('Button', button);
  await services.time.advance(3100);
  expect(tweens.moves(button.child('RedPoint') as Node)).toBe(false);
});

test('a dot is red where something waits, and less striking where something could be done', () => {
  tell('S2C_AddImage', { image_id: 5 });
  letters(7);
  const news: News = {
    'Box.First': () => due('skin'),
    'Box.Second': () => due('skin') || due('mail'),
    'Box.Third': () => due('story'),
  };
  const nodes = ['First', 'Second', 'Third'].map(at);
  const panel = new StandIn('Role', news, { type: 'Node', name: 'Box', nodes });
  red().handleRedPoint(panel);
  const looks = () => nodes.map(({ name }) => panel.panel.find<Image>(`Box.${name}`)?.child('RedPoint') as Image);
  expect(looks().map((dot) => dot && parse(dot.skin).name)).toEqual(['dot_quiet', 'dot', undefined]);
  letters();
  red().handleRedPoint(panel);
  expect(looks().map((dot) => dot && parse(dot.skin).name)).toEqual(['dot_quiet', 'dot_quiet', undefined]);
});

test('in lists within lists each cell has its own dot, at the place that its row names', () => {
  const news: News = {
    List_3: { eye: ({ place }) => place !== undefined, look: ({ place }) => ({ position: { x: place, y: 84 } }) },
  };
  const shelf = { ...list('List_3'), repeatX: 3, repeatY: 1, width: 300 } as NodeSpec;
  const album = new StandIn('Album', news, list('List_2', [shelf]));
  const rows = album.draw('List_2', [{ List_3: [{ place: 155 }, {}, { place: 145 }] }, { List_3: [{ place: 9 }] }]);
  expect(album.dots()).toEqual(['List_2.0.List_3.0', 'List_2.0.List_3.2', 'List_2.1.List_3.0']);
  const first = () => rows.cellAt(0)?.find<List>('List_3')?.cellAt(0)?.child('RedPoint')?.x;
  expect(first()).toBe(155);
  rows.array = [{ List_3: [{ place: 145 }] }];
  expect(first()).toBe(145);
});
