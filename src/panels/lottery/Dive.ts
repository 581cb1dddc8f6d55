import { CameraZoom } from '../../core/CameraZoom.ts';
import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import { tweens } from '../../engine/index.ts';
import { Circle } from './Circle.ts';

const RESULT = 'ActivityLotteryCtrl_onShowResult';

/** The factor by which the target grows, and the milliseconds that it takes. */
const ZOOM = 150;
const DIVE = 1000;

/**
 * Milliseconds until the colour of the drum covers the screen. Otherwise the street would rush past in more than three
 * flashes a second, which can bring on a seizure.
 */
const MIST = 100;

/** Milliseconds from the start of the dive to the first prize. */
const UNTIL_PRIZES = 7000;

/** The scene before the prizes: the host cheers, the camera dives into the drum, and photographs circle there. */
export class Dive {
  /** Each dive has its own. */
  #camera?: CameraZoom;

  constructor(private readonly ctrl: PanelControl<'ActivityLottery'>) {}

  get isOn(): boolean {
    return this.#camera !== undefined;
  }

  /** `best` is the highest quality among the prizes. `show` is called when they can appear. */
  begin(best: number, show: () => void): void {
    const { panel } = this.ctrl;
    this.end();
    const camera = new CameraZoom();
    this.#camera = camera;
    const whenHeard = (then: () => void) =>
      game.TTSManager.lockTTS(Say.seeWhatYouGet, () => {
        if (this.#camera === camera) then();
      });
    fill(panel, { CloseImageBtn: { visible: true }, Target: { visible: true, alpha: 0 } });
    panel.find('Main.Long').fill({ rate: 1 });
    panel.find('Main.Long').play('Cheer', false);
    whenHeard(() => {
      tweens.to(panel.find('Target'), { alpha: 1 }, MIST);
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

  /** Puts the screen back and ends everything. */
  end(): void {
    if (!this.#camera) return;
    this.#camera.resetCameraImmediate();
    this.#camera.destroy();
    this.#camera = undefined;
    game.TimerManager.removeTask(RESULT);
    game.SoundManager.stopEffect(Sound.zoomIn);
    Circle.stopLottery(this.ctrl.panel);
  }
}
