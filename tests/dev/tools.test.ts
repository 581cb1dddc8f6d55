import { expect, test, vi } from 'vitest';
import { settings } from '../../server/turn/settings.ts';
import { GlobalConfig } from '../../src/core/GlobalConfig.ts';
import { game } from '../../src/core/game.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { MapConfig } from '../../src/core/resourceLists.ts';
import { JoystickHandler } from '../../src/dev/walking/JoystickHandler.ts';
import { buildScene } from '../../src/dev/walking/scene.ts';
import { type Button, type Label, type Node, stage, type TextInput } from '../../src/engine/index.ts';
import { disk } from '../../tools/headless.ts';
import { expectConsole } from '../harness/console.ts';
import { Player } from '../harness/player.ts';
import '../harness/exact.ts';
import '../../src/dev/Overlay.ts';

const ways = { 1: [0, -40], 2: [40, 0], 3: [0, 40], 4: [-40, 0] } as const;
type Code = keyof typeof ways;
const secret: readonly Code[][] = [
  [2, 4, 1, 4],
  [3, 1, 2, 3, 4],
  [1, 4, 3],
];

/** One press, with a turn for each code. */
async function stroke(player: Player, codes: readonly Code[]): Promise<void> {
  let [x, y] = [360, 780];
  stage.touch('down', 1, x, y);
  for (const code of codes) {
    await player.wait(60);
    x += ways[code][0];
    y += ways[code][1];
    stage.touch('move', 1, x, y);
  }
  stage.touch('up', 1, x, y);
  await player.wait(0);
}

const overlay = () => stage.root.child('Panel_Editor');
const isOpen = () => overlay() !== undefined;
const press = async (player: Player, name: string) => {
  const node = (overlay()?.child(`${name}Btn_EditorListener`) ?? stage.root.child(`${name}Btn_EditorListener`)) as Node;
  const { x, y } = node.toStage(node.width / 2, node.height / 2);
  stage.touch('down', 7, x, y);
  stage.touch('up', 7, x, y);
  await player.wait(0);
};
const shownLog = () => stage.find<Label>('Panel_Editor.LogView.Label')?.text ?? '';

async function open(player: Player): Promise<void> {
  for (const codes of secret) await stroke(player, codes);
  await player.wait(100);
}

test.each(['blind', 'sighted'] as const)('secret strokes open the developer panel for a %s player', async (kind) => {
  const player = await Player[kind]();
  await stroke(player, [3, 2, 1]);
  for (const codes of secret.slice(0, 2)) await stroke(player, codes);
  await stroke(player, [1, 4, 3, 2]);
  expect(isOpen()).toBe(false);
  await open(player);
  expect(isOpen()).toBe(true);
  const { log } = console;
  await press(player, 'close');
  expect(isOpen()).toBe(false);
  expect(console.log).not.toBe(log);
  await open(player);
  expect(isOpen()).toBe(true);
  await press(player, 'close');
});

test('the log panel shows the last 200 lines, as they were written', async () => {
  const player = await Player.sighted();
  await open(player);
  for (let i = 0; i < 201; i++) console.log(`line ${i} <b>`);
  expect(shownLog()).toBe('');
  await press(player, 'log');
  expect([shownLog().includes('line 0 '), shownLog().includes('line 2 &lt;b>')]).toEqual([false, true]);
  expect(shownLog().split('<br/>')).toHaveLength(200);
  await press(player, 'clear');
  expect(shownLog()).toMatch(/^<font color='#FFFFFF'>\[LOG\] \[.*\] {2}日志已清空<\/font>$/);
  await press(player, 'close');
});

test('developers can give themselves things by command, and change the language', async () => {
  const player = await Player.sighted();
  await open(player);
  await press(player, 'gm');
  const box = overlay()?.child('GM') as Node;
  const heard = vi.spyOn(game.PanelManager.curCtrl as PanelControl, 'onClick');
  const give = async (type: string, id: string, count: string) => {
    for (const [name, text] of Object.entries({ Type: type, Id: id, Count: count }))
      (box.child(name) as TextInput).text = text;
    player.sent();
    await player.tap(box.child('Add') as Button);
    expect(heard).not.toHaveBeenCalled();
    return player.sent().includes('C2S_GmCommand') && player.asked('C2S_GmCommand');
  };
  expectConsole('"error_code":213');
  expect(await give('', '102', '')).toEqual({ type: 1, id: 102, count: 1 });
  expect(player.toasts()).toEqual(['This server does not allow developer tools.']);
  settings.areAllDevelopers = true;
  expect(await give('2', '101001', '9999999999')).toEqual({ type: 2, id: 101001, count: 9_999_999_999 });
  expectConsole('道具ID不能为空');
  expectConsole('数量需1-9999999999');
  expect(await give('2', '0', '1')).toBe(false);
  expect(await give('2', '101001', '10000000000')).toBe(false);
  (box.child('Language') as TextInput).text = 'zh-TW';
  await player.tap(box.child('Change') as Button);
  expect(game.LanguageManager.currentLang).toBe('zh-TW');
  await press(player, 'close');
});

test('the developer panel switches from play by sight to play by ear', async () => {
  const player = await Player.sighted();
  await open(player);
  await press(player, 'switch');
  expect(game.AccessHandler.isAccessibility).toBe(true);
  await press(player, 'close');
});

test('on the walking map the joystick moves the character, which reacts to the zones', async () => {
  const player = await Player.sighted();
  GlobalConfig.EnableLowPerformance = true;
  for (const missing of ['bg.png', 'sound_1.wav', 'floor_normal.wav', '音效通道创建失败']) expectConsole(missing);
  const zone = { x: 400, y: 0, width: 200, height: 100 };
  const map = {
    width: 20,
    height: 4,
    tilewidth: 100,
    tileheight: 100,
    layers: [{ name: 'zones', type: 'objectgroup', objects: [{ name: 'market', ...zone }] }],
  };
  const { read } = disk;
  disk.read = async (url) => (url.endsWith('test_02.json') ? new TextEncoder().encode(JSON.stringify(map)) : read(url));
  Object.assign(MapConfig, { test_02: 'resources/map/test_02.json' });
  const view = stage.root.add(Object.assign(stage.root.add(new (stage.root.constructor as new () => Node)())));
  const character = await buildScene(view);
  if (!character) throw new Error('no scene');
  stage.touch('down', 1, 200, 900);
  stage.touch('move', 1, 350, 900);
  expect(JoystickHandler.getInstance().getDirection()).toEqual([1, 0]);
  await player.wait(200);
  const { x } = character.node;
  await player.wait(100);
  expect(character.node.x - x).toBeCloseTo(60, 0);
  stage.touch('up', 1, 350, 900);
  character.node.x = 510;
  await player.wait(50);
  expect(character.currentState).toBe('Attack');
  JoystickHandler.getInstance().removeEvent();
  disk.read = read;
  GlobalConfig.EnableLowPerformance = false;
});
