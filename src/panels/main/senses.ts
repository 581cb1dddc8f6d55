import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { TouchType } from '../../core/TouchType.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { spoken, text } from '../../core/words.ts';
import { ways } from './finding.ts';
import type { MainUICtrl } from './MainUICtrl.ts';

/** Prepares the screen for play by ear, where the finger needs larger nodes, or for play by sight. */
export function showSense({ panel }: MainUICtrl): void {
  const byEar = game.AccessHandler.isAccessibility;
  fill(panel, {
    'TopUI.EyeBtn': uiPicture(byEar ? Picture.byEar : Picture.bySight),
    'TopUI.EyeBtn.Label': text(byEar ? Show.bySight : Show.byEar),
    'RightUI.BuildingListBtn': { visible: byEar },
    'RightUI.BuildingListBtn.Label': text(Show.buildings),
    'RightUI.BigIndex': { width: byEar ? 300 : 85 },
  });
  game.BuildingManager.getUtil('Home')
    ?.getUnlockButton()
    ?.scale.set(byEar ? 2 : 1);
}

export function changeSense(main: MainUICtrl): void {
  const byEar = game.AccessHandler.isAccessibility;
  const question = byEar ? spoken(Say.confirmSwitchToSight) : text(Show.confirmSwitchToEar);
  main.openOver('Dialog', [1, ['', question], () => (byEar ? lookOn(main) : listen(main))]);
}

function lookOn(main: MainUICtrl): void {
  game.TTSManager.publicTTS(Say.playingBySight);
  game.TouchHandler.operationMode = TouchType.Common;
  showSense(main);
}

function listen(main: MainUICtrl): void {
  game.TouchHandler.operationMode = TouchType.Accessibility;
  showSense(main);
  main.goTo(ways.start);
  game.TTSManager.publicTTS(Say.playingByEar, () => main.speakCurTTS());
}
