import { expect, test, vi } from 'vitest';
import { game, service } from '../../src/core/game.ts';
import { PanelConfig } from '../../src/core/PanelConfig.ts';
import { device, type Node, stage } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { Frame } from '../harness/frame.ts';

test.each([
  [720, 1560, ['Left', 'Right']],
  [1080, 2400, ['Top', 'Bottom']],
  [1536, 2048, ['Left', 'Right']],
])('a screen of %i × %i is framed by %s', async (width, height, bars) => {
  stage.fit(width, height);
  await Frame.start();
  const background = stage.find('root.Scene2D.Bg') as Node;
  const shown = background.nodes.filter(({ name, visible }) => visible && name !== 'Street');
  expect(shown.map(({ name }) => name)).toEqual(bars);
  stage.fit(720, 1560);
});

test('the services exist before the first panel opens', async () => {
  const made: string[] = [];
  const frame = new Frame();
  service('AppFocusHandler', () => made.push('AppFocusHandler') as never);
  service('EditorTool', () => {
    made.push('EditorTool');
    const openLogPanel = async () => {
      await Promise.resolve();
      made.push('developer panel');
    };
    return { openLogPanel };
  });
  service('RechargeManager', () => made.push('RechargeManager') as never);
  vi.spyOn(game.PanelManager, 'openPanel').mockImplementation((key) => void made.push(key));
  game.Main.editor = true;
  expectConsole('更新时间');
  await game.Main.start();
  expect(made).toEqual(['AppFocusHandler', 'EditorTool', 'RechargeManager', 'developer panel', 'Init']);
  expect(frame.heard()).toEqual([]);
});

test('a failed start is reported, and the phone shell hides its splash screen', async () => {
  const frame = new Frame();
  const splash = { progress: vi.fn(), hide: vi.fn() };
  device.shell = { call: () => null, splash };
  expectConsole('Initialization failed:\n');
  await game.Main.start(Promise.reject(new Error('no screen')));
  expect(splash.hide).toHaveBeenCalledOnce();
  expect([splash.progress.mock.calls, frame.played()]).toEqual([[], []]);
});

test('every panel has its prefab', () => {
  expect(Object.keys(PanelConfig)).toHaveLength(78);
  expect([PanelConfig.MainUI, PanelConfig.Dialog_2, PanelConfig.GamePlay]).toEqual([
    'resources/prefabs/panel/MainUI.lh',
    'resources/prefabs/panel/common/Dialog.lh',
    'resources/prefabs/panel/other/GamePlay.lh',
  ]);
});
