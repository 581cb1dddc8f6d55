import { Label, type Node, tweens } from '../engine/index.ts';
import { game } from './game.ts';

/** The titles that the prefab of a panel writes itself, with their words. */
export function titlesOn(node: Node): (readonly [Node, string])[] {
  const label = node.child('Label');
  const isTitle = node.child('Rotation') && label instanceof Label && label.textId;
  return isTitle ? [[node, label.text]] : node.nodes.flatMap(titlesOn);
}

/** Chinese titles have a label of their own, because their characters may stand upright where others are turned. */
export function writeTitle(title: Node, text: string | number): void {
  const upright = title.child('Label') as Label | undefined;
  const turned = title.child('Rotation')?.child('Label') as Label | undefined;
  if (!upright || !turned) return;
  const words = typeof text === 'number' ? game.StringUtil.getString('Text', text) : text;
  const chinese = game.LanguageManager.currentLang === 'zh';
  upright.text = chinese ? words : '';
  turned.text = chinese ? '' : words;
}

/**
 * Shows the start for 2 seconds, slides to the end at 50 units a second, rests for one, and begins again.
 * Returns the way to end it, which puts the label back.
 */
export function slideLabel(label: Node, start: number, end: number, panel: string): () => void {
  const { x, layout } = label;
  const [wait, pause] = [`${panel}scrollLabel_2`, `${panel}scrollLabel_1`];
  const begin = () => {
    label.x = start;
    game.TimerManager.addTimeout(wait, 2000, slide);
  };
  const slide = () => tweens.to(label, { x: end }, (Math.abs(end - start) / 50) * 1000, { done: rest });
  const rest = () => game.TimerManager.addTimeout(pause, 1000, begin);
  begin();
  return () => {
    game.TimerManager.removeTask(wait);
    game.TimerManager.removeTask(pause);
    tweens.stop(label);
    label.x = x;
    label.layout = layout;
  };
}
