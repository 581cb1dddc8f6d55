import { CameraZoom } from '../../core/CameraZoom.ts';
import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import type { Skeleton } from '../../engine/index.ts';
import { fill } from '../shared/fill.ts';
import { Circle } from './Circle.ts';

const RESULT = 'ActivityLotteryCtrl_onShowResult';

/** How much larger the target gets, and in what time. */
const ZOOM = 150;
const DIVE = 1000;

/** From the beginning of the dive to the first prize. */
const UNTIL_PRIZES = 7000;

/** Said before something is to be seen; gestures wait for its end. In "TextTTS". */
const DRAWING = 11154;

/** What comes before the prizes: the host cheers, the screen dives into the drum, and photographs circle there. */
export class Dive {
  /** Each dive has one of its own. */
  #camera?: CameraZoom;

  constructor(private readonly ctrl: PanelControl) {}

  get isOn(): boolean {
    return this.#camera !== undefined;
  }

  /** `best` is the highest quality that was drawn; `show` comes when it is time for the prizes. */
  begin(best: number, show: () => void): void {
    const { panel } = this.ctrl;
    this.end();
    const camera = new CameraZoom();
    this.#camera = camera;
    const whenHeard = (then: () => void) =>
      game.TTSManager.lockTTS(DRAWING, () => {
        if (this.#camera === camera) then();
      });
    fill(panel, { CloseImageBtn: { visible: true }, Target: { visible: true } });
    panel.find<Skeleton>('Main.Long')?.fill({ rate: 1 });
    panel.find<Skeleton>('Main.Long')?.play('Cheer', false);
    whenHeard(() => {
      camera.zoomToTarget(panel.find('Target'), ZOOM, DIVE, () => {
        fill(panel, { Image: { visible: true } });
        camera.resetCameraImmediate();
        Circle.showCircle(panel, best);
      });
      game.TimerManager.removeTask(RESULT);
      game.TimerManager.addTimeout(RESULT, UNTIL_PRIZES, () =>
        whenHeard(() => {
          this.end();
          show();
        }),
      );
    });
  }

  /** The screen is back in its place, and nothing goes on. */
  end(): void {
    if (!this.#camera) return;
    this.#camera.resetCameraImmediate();
    this.#camera.destroy();
    this.#camera = undefined;
    game.TimerManager.removeTask(RESULT);
    game.SoundManager.stopEffect(10179);
    Circle.stopLottery(this.ctrl.panel);
  }
}
