import { game } from '../../core/game.ts';
import { Sound } from '../../core/named.gen.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { escapeText, type Label, make, type Node, type NodeSpec, stage, tweens } from '../../engine/index.ts';

/** Where the banner hangs. */
const Y = 320;
/** The banner lies above all other things over the panels. */
const ON_TOP = 10;

const APPEARING = 300;
/** Milliseconds for one unit of the way. */
const PACE = 5;

/** Stories, games and the guide aren't disturbed by news. */
function isWelcome(): boolean {
  return !game.RookieManager.isRookie() && game.PanelManager.curCtrl?.takesNotices !== false;
}

/** A banner over all panels, through which the news run once. News that come meanwhile aren't shown. */
export class Marquee {
  systemNoticeBox?: Node;
  /** News are on their way through the banner. */
  isSystemNotice = false;

  showSystemNotice(news: string): void {
    if (this.isSystemNotice || !isWelcome()) return;
    const strip = this.#box()?.child('Tips');
    const label = strip?.child('Label') as Label | undefined;
    if (!strip || !label) return;
    this.isSystemNotice = true;
    label.text = escapeText(news);
    label.x = strip.width;
    // The news is spoken after the words that the player is hearing now.
    game.TTSManager.whenQuiet(this, () => isWelcome() && game.TTSManager.TTSSpeak(escapeText(news)));
    game.SoundManager.playEffectById(Sound.news);
    this.#run(label, strip.width + label.width);
  }

  closeSystemNotice(): void {
    const box = this.systemNoticeBox;
    if (!box) return;
    tweens.stop(box);
    tweens.stop(box.find('Tips.Label') as Node);
    box.visible = false;
    this.isSystemNotice = false;
  }

  #box(): Node | undefined {
    const layer = stage.find('root.Scene2D.Other');
    const prefab = game.ResourceManager.getRes<NodeSpec>(PrefabsConfig.Notice);
    if (this.systemNoticeBox || !layer || !prefab) return this.systemNoticeBox;
    const box = layer.add(make(prefab));
    Object.assign(box, { name: 'Notice', zOrder: ON_TOP, y: Y, layout: { centerX: 0 }, visible: false });
    this.systemNoticeBox = box;
    return box;
  }

  #run(label: Label, way: number): void {
    const box = this.systemNoticeBox as Node;
    const leave = () =>
      tweens.chain(
        box,
        [
          [{ scale: { x: 1.2, y: 1.2 } }, 100],
          [{ scale: { x: 0, y: 0 } }, 200],
        ],
        () => this.closeSystemNotice(),
      );
    box.visible = true;
    box.scale.set(0);
    tweens.to(box, { scale: { x: 1, y: 1 } }, APPEARING);
    tweens.to(label, { x: -label.width }, way * PACE, { delay: APPEARING, done: leave });
  }
}
