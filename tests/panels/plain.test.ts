import { expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { ControlConfig, type PanelKey } from '../../src/core/PanelConfig.ts';
import { PlainCtrl } from '../../src/panels/shared/PlainCtrl.ts';
import { Frame } from '../harness/frame.ts';
import '../../src/panels/index.ts';

test('one can go to every screen that is still empty, and back', async () => {
  const plain = (Object.keys(ControlConfig) as PanelKey[]).filter((key) => ControlConfig[key] === PlainCtrl);
  const frame = await Frame.start();
  await frame.open('MainUI');
  for (const key of plain) {
    if (key === 'MainUI') continue;
    await frame.open(key, [], 'MainUI');
    expect(frame.heard()).toEqual([`${key},TextTTS 11212`]);
    await frame.fingers.doubleTap();
    expect(game.PanelManager.curCtrl?.name).toBe('MainUI');
  }
});
