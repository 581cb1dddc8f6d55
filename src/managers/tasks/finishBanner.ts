import { game } from '../../core/game.ts';
import { Show } from '../../core/named.gen.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { text } from '../../core/words.ts';
import { ease, type Node, stage, tweens } from '../../engine/index.ts';

/** Milliseconds for which the banner slides, and for which it rests between. */
const SLIDE_TIME = 300;
const STAY_TIME = 1000;

/** Its place below the upper edge: under the purse and the titles, and far from the finger, where gains show. */
const TOP = 204;

const overlay = (): Node => stage.find('root.Scene2D.Other') as Node;

function newBanner(): Node {
  const banner = overlay().add(game.ResourceManager.make(PrefabsConfig.Task_Finish) as Node);
  banner.name = 'TaskFinish';
  banner.layout = { top: TOP };
  return banner;
}

/** Tells over all panels that the main task is done: slides in from the left, and out again. */
export function showBanner(): void {
  const banner = overlay().child('TaskFinish') ?? newBanner();
  banner.find('Bg.Label')?.fill(text(Show.taskComplete));
  tweens.stop(banner);
  banner.x = -banner.width;
  banner.visible = true;
  tweens.chain(
    banner,
    [
      [{ x: 0 }, SLIDE_TIME, { ease: ease.Cubic.Out }],
      [{ x: -banner.width }, SLIDE_TIME, { delay: STAY_TIME, ease: ease.Cubic.In }],
    ],
    hideBanner,
  );
}

export function hideBanner(): void {
  const banner = overlay().child('TaskFinish');
  if (!banner) return;
  tweens.stop(banner);
  banner.visible = false;
}
