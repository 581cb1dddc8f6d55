import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import { TouchType } from '../../core/TouchType.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { spoken, text } from '../../core/words.ts';
import { ways } from './finding.ts';
import type { MainUICtrl } from './MainUICtrl.ts';

const BY_SIGHT = 10088;
const BY_EAR = 10089;

/** Prepares the screen for play by ear, where the finger needs larger nodes, or for play by sight. */
export function showSense({ panel }: MainUICtrl): void {
  const byEar = game.AccessHandler.isAccessibility;
  fill(panel, {
    'TopUI.EyeBtn': uiPicture(byEar ? BY_EAR : BY_SIGHT),
    'TopUI.EyeBtn.Label': text(byEar ? 12234 : 12233),
    'RightUI.BuildingListBtn': { visible: byEar },
    'RightUI.BuildingListBtn.Label': text(10527),
    'RightUI.BigIndex': { width: byEar ? 300 : 85 },
  });
  game.BuildingManager.getUtil('Home')
    ?.getUnlockButton()
    ?.scale.set(byEar ? 2 : 1);
}

export function changeSense(main: MainUICtrl): void {
  const byEar = game.AccessHandler.isAccessibility;
  const question = byEar ? spoken(10649) : text(10519);
  main.openOver('Dialog', [1, ['', question], () => (byEar ? lookOn(main) : listen(main))]);
}

function lookOn(main: MainUICtrl): void {
  game.TTSManager.publicTTS(10648);
  game.TouchHandler.operationMode = TouchType.Common;
  showSense(main);
}

function listen(main: MainUICtrl): void {
  game.TouchHandler.operationMode = TouchType.Accessibility;
  showSense(main);
  main.goTo(ways.start);
  game.TTSManager.publicTTS(10647, () => main.speakCurTTS());
}
