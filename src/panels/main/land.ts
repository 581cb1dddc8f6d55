import { game } from '../../core/game.ts';
import { spoken, text } from '../../core/words.ts';
import type { MainUICtrl } from './MainUICtrl.ts';

/** Offers the next plot of land. */
export function unlockLand(main: MainUICtrl): void {
  const open = new Set(game.SceneManager.getUnlockTerrainList());
  const data = game.JsonTool.getExcelData('TerrainUnlock').find(({ id }) => !open.has(id));
  if (!data) return main.refuse('');
  const TTS = [spoken(10563), spoken(10564, data.displayNum), spoken(10031)].join(',');
  main.openOver('Dialog', [6, { data, title: text(10453), show: text(10454), TTS }, () => clear(data.id)]);
}

function clear(terrain_id: number): void {
  game.TipsManager.showTip(text(10456, terrain_id));
  game.TTSManager.TTSSpeak(spoken(10329, terrain_id));
  game.BuildingManager.getUtil('Home')?.createMudAnim(terrain_id);
  game.SenderService.C2S_TerrainUnlock({ terrain_id });
}
