import { expect, test, vi } from 'vitest';
import { makeAhead } from '../../../src/ahead.ts';
import { game } from '../../../src/core/game.ts';
import { PanelConfig, type PanelKey } from '../../../src/core/PanelConfig.ts';
import { Player } from '../../harness/player.ts';

test('every panel can be made in advance while the main screen is open', async () => {
  const player = await Player.sighted({ level: 1 });
  vi.stubGlobal('addEventListener', () => {});
  makeAhead();
  await player.wait(90_000);
  const missing = (Object.keys(PanelConfig) as PanelKey[]).filter((key) => !game.PanelManager.getPanelCtrl(key));
  // Its pictures are large, so it goes as soon as it isn't needed.
  expect(missing.filter((key) => key !== 'GamePlay')).toEqual([]);
  expect(player.panel).toBe('MainUI');
});
