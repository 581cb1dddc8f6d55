import { expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { clock, device, loader } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { Services, tableFile } from './services.ts';

const picture = 'resources/image/load/UI_wjm_panel_hb.png';
const json = 'resources/excel/Profile.json';

test('loaded resources keep the order of the request, and a missing one is undefined', async () => {
  await Services.start();
  await loader.usePictures('resources/image/index.json');
  const { ResourceManager } = game;
  const background = await ResourceManager.load(picture);
  expectConsole(/^资源加载失败: Failed to load image: gone\.png$/);
  const [first, missing, table] = await ResourceManager.load([picture, 'gone.png', json]);
  expect([first, missing]).toEqual([background, undefined]);
  expect(table).toBe(ResourceManager.getRes(json));
  expect(background).toBeTruthy();
});

test('loading fails when there is no network', async () => {
  await Services.start();
  device.read = () => Promise.reject(new Error('no network'));
  expectConsole('Error during json loading: no network');
  await expect(game.ResourceManager.load(json)).rejects.toThrow('no network');
});

test('files of unknown kinds are refused before anything is loaded', async () => {
  await Services.start();
  const load = vi.spyOn(loader, 'load');
  expect(() => game.ResourceManager.load([json, 'notes.txt'])).toThrow(/^Unsupported file type: \.txt$/);
  expect(() => game.ResourceManager.getRes('notes')).toThrow(/^Unsupported file type: $/);
  expect(() => game.ResourceManager.clearRes('a.PNG')).toThrow('Unsupported file type or resource type: a.PNG');
  expect(load).not.toHaveBeenCalled();
});

test('a notice is fetched again each time, and a failed fetch calls nothing back', async () => {
  const { devices } = await Services.start();
  const texts: string[] = [];
  devices.answer = async () => ({ status: 200, text: 'closed on Monday', headers: {} });
  await game.ResourceManager.loadTxt('http://host/notice.txt', (text) => texts.push(text));
  await game.ResourceManager.loadTxt('http://host/notice?id=1', (text) => texts.push(text));
  devices.answer = () => Promise.reject(new Error('no network'));
  await game.ResourceManager.loadTxt('http://host/notice.txt', (text) => texts.push(text));
  expect(devices.requests.slice(0, 2).map(({ url }) => url)).toEqual([
    `http://host/notice.txt?_t=${clock.now}`,
    `http://host/notice?id=1&_t=${clock.now}`,
  ]);
  expect(texts).toEqual(['closed on Monday', 'closed on Monday']);
});

test('the how-to-play pictures are freed once the player has left their pages', async () => {
  const url = 'resources/image/UI/wanfa/jietu/choose.png';
  const { time } = await Services.start({ GameIntro: [{ id: 1, picId: 9 }], ResourceUI: [{ id: 9, url }] });
  const destroyPanel = vi.spyOn(game.PanelManager, 'destroyPanel').mockReturnValue();
  vi.spyOn(game.PanelManager, 'curCtrl', 'get').mockReturnValue({ name: 'Shop' } as PanelControl);
  const panel = { visible: true };
  vi.spyOn(game.PanelManager, 'getPanelCtrl').mockReturnValue({ panel } as PanelControl);
  await loader.usePictures('resources/image/index.json');
  await game.ResourceManager.load(url);
  const isHeld = () => !!game.ResourceManager.getRes(url);
  game.ResourceManager.recover();
  game.ResourceManager.recover();
  await time.advance(40_000);
  expect([destroyPanel.mock.calls.length, isHeld()]).toEqual([0, true]);
  panel.visible = false;
  await time.advance(90_000);
  expect([destroyPanel.mock.calls, isHeld()]).toEqual([[['GamePlay']], false]);
});

test('a table returns a row by number or text, or one shared list of all rows', async () => {
  await Services.start({ Building: [{ id: 101 }, { id: 5 }, { id: 0 }, { id: 30 }] });
  const { JsonTool } = game;
  const list = JsonTool.getExcelData('Building');
  expect(list.map((row) => row.id)).toEqual([5, 30, 101]);
  expect(JsonTool.getExcelData('Building')).toBe(list);
  expect(JsonTool.getExcelData('Building', 101)).toBe(list[2]);
  expect(JsonTool.getExcelData('Building', '101')).toBe(list[2]);
  expect(JsonTool.getExcelData('Building', 0)).toEqual({ id: 0 });
});

test('a missing row, a table that is not loaded and one that does not exist give different results', async () => {
  const services = await Services.start({ Building: [{ id: 5 }] });
  const { JsonTool } = game;
  expectConsole('索引名 7 不存在于文件 Building 中');
  expect(JsonTool.getExcelData('Building', 7)).toBeUndefined();
  expectConsole('文件 Card 数据格式异常');
  expect(JsonTool.getExcelData('Card', 7)).toEqual({});
  expectConsole('文件 Nothing 不存在于配置文件中');
  expect(JsonTool.getExcelData('Nothing' as 'Card', 7)).toBeNull();
  services.file(tableFile('Card'), [{ id: 7 }]);
  await loader.load([tableFile('Card')], 'json');
  expect(JsonTool.getExcelData('Card', 7)).toEqual({ id: 7 });
});

test('loading the tables reports a missing or damaged one, and can be tried again', async () => {
  const { files } = await Services.start();
  files[tableFile('TextLoad')] = undefined;
  files[tableFile('ResourceUI')] = new TextEncoder().encode('{"10001": {"id"');
  expectConsole('资源加载失败: Failed to load json');
  expectConsole('ResourceUI.json is damaged');
  expect(await game.JsonTool.loadConfigJsonFiles()).toBe(false);
  delete files[tableFile('TextLoad')];
  delete files[tableFile('ResourceUI')];
  expect(await game.JsonTool.loadConfigJsonFiles()).toBe(true);
  expect(game.JsonTool.getExcelData('TextLoad', 10247)?.english).toBe('Notice');
  expectConsole('文件 Text 数据格式异常');
  game.JsonTool.getExcelData('Text', 20058);
  expect(await game.JsonTool.loadOtherJsonFiles()).toBe(true);
  expect(game.JsonTool.getExcelData('Text', 20058)?.english).toBe('s');
  expect(game.JsonTool.getMapData('Home')).toHaveProperty('layers');
});

test.each([
  [
    '1,102,100;2,10001,5',
    [
      [1, 2],
      [102, 10001],
      [100, 5],
    ],
  ],
  ['1,102,100', [[1], [102], [100]]],
  [
    '1,2;3,4,5;6',
    [
      [1, 3, 6],
      [2, 4],
    ],
  ],
])('the price "%s" is split into its types, ids and counts', async (text, columns) => {
  await Services.start();
  expect(game.JsonTool.parseItemStringToArray(text)).toEqual(columns);
});
