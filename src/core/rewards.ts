import { ease, Image, type Node, stage, tweens } from '../engine/index.ts';
import { GlobalConfig } from './GlobalConfig.ts';
import { game } from './game.ts';
import { Show, Sound } from './named.gen.ts';
import type { RewardEntry, RewardInfo } from './needs.ts';
import type { PanelControl } from './PanelControl.ts';
import { itemPicture, pictureOf } from './uiPicture.ts';
import { nameOf, text } from './words.ts';

/** The most pictures that fly, even for larger prizes. */
const FLOCK = 6;
const SIZE = 64;

/** The distance that the pictures scatter before they fly, and the milliseconds of both movements. */
const SCATTER = { x: 90, y: 60, ms: 200 } as const;
const FLIGHT = 360;

/**
 * Shows the reward in an answer of the server. In play by ear, and for everybody in mode 2, a panel lists it. Other
 * players see each gain at the place of their touch.
 */
export function showRewardInfo(
  message: { readonly data?: { readonly reward_info?: RewardInfo | null; readonly note?: number } },
  ctrl: PanelControl,
  mode = 1,
): void {
  const reward = message.data?.reward_info;
  const given = [reward?.reward_currency, reward?.reward_item, reward?.reward_sub_attributes];
  if (!reward || !given.some((list) => list?.length)) return;
  if (message.data?.note) game.WinningsManager.shown(message.data.note);
  game.SoundManager.playEffectById(Sound.reward);
  if (game.AccessHandler.isAccessibility || mode === 2) {
    // The frame doesn't know what the lists of a reward contain.
    ctrl.openOver('RewardDialog', [reward as never]);
    return;
  }
  for (const thing of game.ItemManager.getListByRewardInfo(reward)) {
    const { id, count, table } = thing;
    if (!table) continue;
    game.TipsManager.showGain(
      text(Show.gained, nameOf(table), pictureOf(table), game.Utilities.accelerateTime(id, count)),
    );
    flyHome(thing, ctrl);
  }
}

/** Lets pictures of a prize fly from the last touch to the node that shows the player's amount, if one is visible. */
function flyHome({ id, count, table }: RewardEntry, ctrl: PanelControl): void {
  const layer = stage.find('root.Scene2D.Other.TipsPanel');
  const home = ctrl.homeOf(id);
  if (!layer || !home || GlobalConfig.EnableLowPerformance) return;
  const from = layer.fromStage(game.TouchHandler.place.x, game.TouchHandler.place.y);
  const look = { skin: itemPicture(table?.icon), width: SIZE, height: SIZE, anchorX: 0.5, anchorY: 0.5, ...from };
  for (let i = 0; i < Math.min(count, FLOCK); i++) {
    const one = layer.add(Object.assign(new Image(), look), 0);
    const turn = (2 * Math.PI * i) / FLOCK;
    const aside = { x: from.x + SCATTER.x * Math.cos(turn), y: from.y + SCATTER.y * Math.sin(turn) };
    // The bars at the edges may still be sliding in at the start.
    const fly = () => {
      const options = { delay: 40 * i, ease: ease.Quadratic.In, done: () => one.destroy() };
      tweens.to(one, { ...middleOf(home, layer), scale: { x: 0.6, y: 0.6 } }, FLIGHT, options);
    };
    tweens.to(one, aside, SCATTER.ms, { ease: ease.Quadratic.Out, done: fly });
  }
}

/** The middle of a node, in the coordinates of another one. */
function middleOf(node: Node, from: Node): { x: number; y: number } {
  const { x, y } = node.toStage(node.width / 2, node.height / 2);
  return from.fromStage(x, y);
}
