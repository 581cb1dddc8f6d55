import { game } from '../../core/game.ts';
import { spoken, text } from '../../core/words.ts';
import type { MainUICtrl } from './MainUICtrl.ts';
import { ways } from './ways.ts';

export function repair(main: MainUICtrl): void {
  const building = game.SceneManager.getBuildingInfoById(main.selectBuildingId);
  if (!building) return;
  const TTS = [spoken(10809), spoken(10031)].join(',');
  const price = { data: building.table, title: text(10630), show: text(10631), TTS };
  main.openOver('Dialog', [6, price, () => begin(main, building.id)]);
}

function begin(main: MainUICtrl, building_seq_id: number): void {
  // The list below the building's entry had only the repair.
  main.goTo(ways.building(building_seq_id));
  game.TipsManager.showTip(10633);
  game.TTSManager.publicTTS(10811);
  game.SenderService.C2S_Scene_FixBuilding({ building_seq_id });
}
