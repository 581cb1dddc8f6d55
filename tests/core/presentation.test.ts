import { beforeEach, expect, test, vi } from 'vitest';
import { CameraZoom } from '../../src/core/CameraZoom.ts';
import { GlobalConfig } from '../../src/core/GlobalConfig.ts';
import { game } from '../../src/core/game.ts';
import { PanelControl } from '../../src/core/PanelControl.ts';
import { PrefabsConfig } from '../../src/core/resourceLists.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { Button, device, Image, Label, Node, type Skeleton, stage } from '../../src/engine/index.ts';
import { Services, standIn } from './services.ts';

const COMMON = TouchType.Common;
const BY_EAR = TouchType.Accessibility;

let services: Services;
let sounds: number[];
let opened: unknown[][];

beforeEach(async () => {
  services = await Services.start(
    {
      Text: [
        { id: 1, english: 'Hello' },
        { id: 10258, english: '${0} ${1} ${2}' },
      ],
      TextItem: [{ id: 70, english: 'Rice' }],
      ResourceItem: [{ id: 80, url: 'rice.png' }],
      GameIntro: [
        { id: 1, uiId: 1003, tipsGroup: 4, isTips: true },
        { id: 2, uiId: 2035, tipsGroup: 5, isTips: false },
      ],
    },
    COMMON,
  );
  await game.ResourceManager.load(PrefabsConfig[1005]);
  sounds = [];
  opened = [];
  vi.spyOn(game.SoundManager, 'playEffectById').mockImplementation((id) => void sounds.push(id));
  vi.spyOn(game.PanelManager, 'openPanel').mockImplementation((...opening) => void opened.push(opening));
});

const toasts = () => stage.find('root.Scene2D.Other.TipsPanel')?.nodes ?? [];
const textOf = (toast: Node | undefined) => toast?.find<Label>('TipsText')?.text;

test('a new toast pushes the earlier ones up, and each stays for two seconds', async () => {
  const height = stage.find('root.Scene2D.Other.TipsPanel')?.height ?? 0;
  game.TipsManager.showTip('first');
  await services.time.advance(500);
  game.TipsManager.showTip(1 as number);
  await services.time.advance(200);
  const [first, second] = toasts();
  expect([textOf(first), textOf(second)]).toEqual(['first', 'Hello']);
  expect([first?.y, second?.y]).toEqual([height - (second?.height ?? 0) - 10, height]);
  await services.time.advance(1350);
  expect(toasts()).toEqual([second]);
  await services.time.advance(500);
  expect(toasts()).toEqual([]);
});

test('a long toast stays long enough to be read', async () => {
  game.TipsManager.showTip('Your list of friends is full. Remove somebody first');
  game.TipsManager.showTip('Full');
  await services.time.advance(2500);
  const [long] = toasts();
  const place = long?.y;
  game.TipsManager.showTip('Full');
  // The short one has gone before it, and leaves it where it is.
  expect([toasts().length, long?.alpha, long?.y]).toEqual([2, 1, place]);
  await services.time.advance(2500);
  expect(toasts()).toEqual([]);
});

test('toasts that reach the top are dropped', () => {
  for (let i = 0; i < 40; i++) game.TipsManager.showTip(`${i}`);
  expect(textOf(toasts().at(-1))).toBe('39');
  expect(toasts().every((toast) => toast.y > toast.height)).toBe(true);
});

test.each([
  ['the same button', 2, { x: 560, y: 1470 }, { x: 560, y: 1465 }],
  ['neighbours', 4, { x: 286, y: 505 }, { x: 320, y: 595 }],
  ['things below the purse', 4, { x: 600, y: 100 }, { x: 500, y: 130 }],
])('after two quick taps on %s, %i gains are shown without overlapping', async (_, count, ...taps) => {
  for (const { x, y } of taps) {
    stage.touch('down', 1, x, y);
    stage.touch('up', 1, x, y);
    for (const name of ['Coins', 'Experience']) game.TipsManager.showGain(name);
    await services.time.advance(400);
  }
  const boxes = toasts().map(({ x, y, nodes: [plate] }) => ({
    x,
    y,
    width: plate?.width ?? 0,
    height: plate?.height ?? 0,
  }));
  const covered = boxes.filter((one, i) =>
    boxes
      .slice(i + 1)
      .some(
        (other) => Math.abs(one.x - other.x) < (one.width + other.width) / 2 && Math.abs(one.y - other.y) < one.height,
      ),
  );
  expect([boxes.length, covered]).toEqual([count, []]);
});

const reward = { reward_currency: [], reward_item: [{}], reward_sub_attributes: [] };
const panel = () => Object.assign(new PanelControl(), { panel: new Node() });

test('rewards show as toasts in play by sight, and in a panel in play by ear', () => {
  const table = { nameId: 70, icon: 80 };
  const entries = [
    { id: 9, count: 3, table },
    { id: 8, count: 1 },
  ];
  standIn('ItemManager', { getListByRewardInfo: () => entries });
  const ctrl = panel();
  const save = vi.spyOn(ctrl, 'setButtonList');
  game.Utilities.showRewardInfo({ data: {} }, ctrl);
  game.Utilities.showRewardInfo({ data: { reward_info: { ...reward, reward_item: [] } } }, ctrl);
  expect(sounds).toEqual([]);
  game.Utilities.showRewardInfo({ data: { reward_info: reward } }, ctrl);
  expect(toasts().map(textOf)).toEqual(["Rice <img src='rice.png' width='30' height='30'/> 3"]);
  game.Utilities.showRewardInfo({ data: { reward_info: reward } }, ctrl, 2);
  game.TouchHandler.operationMode = BY_EAR;
  game.Utilities.showRewardInfo({ data: { reward_info: reward } }, ctrl);
  const opening = ['RewardDialog', [reward], ctrl, undefined, true];
  expect([opened, sounds]).toEqual([
    [opening, opening],
    [10064, 10064, 10064],
  ]);
  expect(save).toHaveBeenCalledWith();
});

test.each([
  [1003, 'QueryBtn', [], true, 1],
  [1003, 'QueryBtn', [4], true, 0],
  [2035, 'OrderPlace.QueryBtn', [], true, 0],
  [9999, 'QueryBtn', [], false, 0],
])('help on interface %i: the button %s, when the groups %j were seen', (id, path, seen, shown, pages) => {
  standIn('RoleManager', { getGameIntro: () => seen });
  const ctrl = panel();
  let node = ctrl.panel as Node;
  for (const name of path.split('.')) node = node.add(Object.assign(new Node(), { name }));
  game.Utilities.checkGameIntro(ctrl, id);
  expect([node.visible, opened]).toEqual([shown, Array(pages).fill(['GamePlay', [id, true], ctrl, undefined, true])]);
});

test.each([
  [COMMON, [TouchType.None, TouchType.Common]],
  [BY_EAR, [TouchType.Accessibility, TouchType.Accessibility]],
])('the loading veil locks the input, and afterwards mode %i gets its own input back', (mode, unlocked) => {
  game.TouchHandler.operationMode = mode;
  const now = () => [game.Main.loading.visible, game.AccessHandler.getTouchType(), game.TouchHandler.getTouchType()];
  game.Utilities.showLoading(true);
  expect(now()).toEqual([true, TouchType.Lock, TouchType.Lock]);
  game.Utilities.showLoading(false);
  expect(now()).toEqual([false, ...unlocked]);
  game.Utilities.showLoading(true, false);
  expect(now()).toEqual([true, ...unlocked]);
});

test.each([
  ['ab', 1000, 105],
  ['你好', 1000, 829],
  // Its hash is 2 to the power of 31.
  ['polygenelubricants', 1000, 648],
  ['ab', 0, 0],
  ['ab', -3, 0],
])('the text "%s" with the bound %i always gives %i', (text, bound, chosen) => {
  expect(game.Utilities.randomInt(text, bound)).toBe(chosen);
});

test.each([
  ['ios', '', true],
  ['desktop', 'Mozilla/5.0 (iPad; CPU OS)', true],
  ['desktop', 'Mozilla/5.0 (Tizen; like iPhone)', false],
  ['android', 'Mozilla/5.0 (Linux; Android 14)', false],
])('%s with "%s" is an iPhone or iPad: %s', (name, userAgent, expected) => {
  Object.assign(device, { system: { name, userAgent } });
  expect(game.Utilities.isIOS()).toBe(expected);
});

test('copying a text reports whether it succeeded', async () => {
  const { Utilities } = game;
  expect([await Utilities.copyToClipboard('code'), services.devices.copied]).toEqual([true, ['code']]);
  device.clipboard.copy = async () => false;
  expect(await Utilities.copyToClipboard('code')).toBe(false);
  const sent: string[] = [];
  services.enterShell('android', (...message) => void sent.push(...message) as never);
  expect([await Utilities.copyToClipboard('code'), sent]).toEqual([true, ['JavaCopy', '{"str":"code"}']]);
  device.shell = undefined;
  expect(await Utilities.copyToClipboard('code')).toBe(false);
});

test('everything below a node turns grey, however deep', () => {
  const container = new Node();
  const parts = [new Image(), new Button(), new Label(), new Node()];
  for (const part of parts) container.add(new Node()).add(part);
  game.Utilities.setAllGray(container);
  expect(parts.map((part) => part.gray)).toEqual([true, true, true, false]);
});

test('coins burst out, fly to their target and disappear', async () => {
  const parent = stage.root.add(new Node());
  game.Utilities.coinExplosionEffect('coin.png', parent, { x: 300, y: 700 }, { x: 500, y: 300 }, 50);
  expect(parent.nodes).toHaveLength(30);
  await services.time.advance(790);
  expect(parent.nodes.every(({ x, y }) => Math.hypot(x - 300, y - 700) <= 200)).toBe(true);
  expect(new Set(parent.nodes.map(({ x }) => x)).size).toBeGreaterThan(1);
  await services.time.advance(600);
  expect(parent.nodes).toEqual([]);
});

test('floating pictures rise until they are removed', async () => {
  const container = stage.root.add(Object.assign(new Node(), { width: 100, height: 200 }));
  game.Utilities.createFloatItems(container, 'star.png', 3);
  await services.time.advance(60_000);
  expect(container.nodes).toHaveLength(3);
  game.Utilities.removeFloatItems(container);
  await services.time.advance(2000);
  expect(container.nodes).toEqual([]);
});

test('the camera zooms in on a node, and can be reset at once', async () => {
  const { canvas } = game.Main;
  const target = canvas.add(Object.assign(new Node(), { x: 100, y: 200, width: 40, height: 40 }));
  const before = [canvas.x, canvas.y, canvas.scale.x];
  const camera = new CameraZoom();
  const done = vi.fn();
  camera.zoomToTarget(target, 3, 1000, done);
  await services.time.advance(500);
  camera.zoomToTarget(target, 9, 10, done);
  await services.time.advance(600);
  const { x, y } = target.toStage(20, 20);
  expect([Math.round(x), Math.round(y), canvas.scale.x]).toEqual([stage.width / 2, stage.height / 2, 3]);
  expect([done.mock.calls.length, sounds]).toEqual([1, [10179]]);
  for (let i = 0; i < 2; i++) {
    camera.resetCameraImmediate();
    expect([canvas.x, canvas.y, canvas.scale.x]).toEqual(before);
    camera.zoomToTarget(target);
    await services.time.advance(100);
  }
  expect(sounds).toHaveLength(3);
});

test('a figure stands on the lower edge of its parent, and is left out on weak machines', () => {
  const parent = Object.assign(new Node(), { width: 200, height: 300 });
  const figure = game.AnimationManager.createSpine('a.skel', parent) as Skeleton;
  expect(figure).toMatchObject({ name: 'Spine', x: 100, y: 300, width: 1, height: 1 });
  expect(figure).toMatchObject({ source: 'a.skel', skin: 'Default', animation: 'Idle' });
  game.AnimationManager.replaceSpine('b.skel', figure, 'Run', 'Red');
  expect(figure).toMatchObject({ source: 'b.skel', skin: 'Red', animation: 'Run', visible: true });
  GlobalConfig.EnableLowPerformance = true;
  game.AnimationManager.replaceSpine('c.skel', figure);
  expect(figure.source).toBe('b.skel');
  expect(game.AnimationManager.createSpine('a.skel', parent)).not.toHaveProperty('source');
  GlobalConfig.EnableLowPerformance = false;
});
