import { game } from '../../core/game.ts';
import type { Guide } from './Guide.ts';
import type { Scene } from './Scene.ts';

/** A panel whose purpose the guide only explains. Then the guide goes to the step `after`, and the help opens. */
function introduced(step: number, after: number, help: number, before?: number): Scene {
  const end = (guide: Guide) => {
    guide.stop(after);
    game.Utilities.checkGameIntro(guide.ctrl, help);
  };
  return {
    open(guide) {
      // The player may also have come by a sign on the map.
      if (guide.step === before) guide.next();
      if (guide.step !== step) return;
      guide.store(after);
      if (guide.byEar) guide.say({ after: () => end(guide) });
      else guide.tips();
    },
    click(guide) {
      if (guide.step !== step) return undefined;
      end(guide);
      return true;
    },
  };
}

export const goodsOrder = introduced(10024, -4, 1004, 10021);
export const stall = introduced(10050, -5, 1038);
