import { game } from '../../core/game.ts';
import { Picture, Say } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { ease, type Node, tweens } from '../../engine/index.ts';
import { between, GameMethod, ruleOf, shuffled } from './GameMethod.ts';

type Level = Tables['DistractingGame'];

export interface BubbleItem {
  /** The number in its node's name. */
  readonly place: number;
  isGood: boolean;
  /** Its text, a row of "TextDistractingGame", and its text once it has turned good. */
  text: number;
  readonly change: number;
  /** The taps until it pops. */
  hp: number;
  /** The chance in percent that the last tap turns it good instead. */
  readonly percent: number;
}

/** In "DistractingGamePool". */
const GOOD = 1;
const BAD = 2;

const looks = { good: Picture.cheerfulThought, bad: Picture.gloomyThought, tough: Picture.stubbornThought };

const areaOf = (root: RootOf<'GameBubble'>) => root.find('Box.BullleArea');

export const thought = (id: number): string => game.StringUtil.getString('TextDistractingGame', id);

/** The number of thoughts of each kind, and their properties. */
const rulesOf = (row: Level) => ({
  good: ruleOf(row, 'goodChoiceNum'),
  bad: ruleOf(row, 'badChoiceNum'),
  tough: ruleOf(row, 'badChoiceSpNum'),
  life: ruleOf(row, 'badChoiceSpLife'),
  change: ruleOf(row, 'changePro'),
});

export class GameBubbleMethod extends GameMethod {
  static initLevel(root: RootOf<'GameBubble'>, { name, tips }: Level): void {
    fill(root, { 'Box.LevelButton.Label': text(name), 'Box.Notice': text(tips) });
  }

  static showTime(root: RootOf<'GameBubble'>, seconds: number): void {
    fill(root, { 'Box.Bottom_2.Label': game.Utilities.formatDurationBSeconds(seconds) });
  }

  static aim(row: Level): string[] {
    const { tough, change } = rulesOf(row);
    return [
      spoken(Say.popGloomyThoughts),
      ...(change ? [spoken(Say.someTurnCheerful)] : []),
      ...(tough[1] ? [spoken(Say.someAreStubborn)] : []),
    ];
  }

  // ---- the thoughts ----

  static getListByType(type: number, count: number): readonly Tables['DistractingGamePool'][] {
    const pool = game.JsonTool.getExcelData('DistractingGamePool').filter((row) => row.type === type);
    return shuffled(pool).slice(0, count);
  }

  static initBubbleData(row: Level): BubbleItem[] {
    const { good, bad, tough, life, change } = rulesOf(row);
    const draw = (type: number, count: readonly number[], taps: readonly number[]) =>
      GameBubbleMethod.getListByType(type, between(count)).map(({ textId, changeId }) => ({
        isGood: type === GOOD,
        text: textId,
        change: changeId,
        hp: between(taps),
        percent: type === GOOD ? 0 : change,
      }));
    const thoughts = [...draw(GOOD, good, [1, 1]), ...draw(BAD, bad, [1, 1]), ...draw(BAD, tough, life)];
    return shuffled(thoughts).map((one, place) => ({ place, ...one }));
  }

  static initBubbleUI(root: RootOf<'GameBubble'>, bubbles: readonly BubbleItem[]): void {
    for (const bubble of bubbles) {
      const { x = 0, y = 0 } = root.find(`Box.DefaultPos.pos${bubble.place}`) ?? {};
      const node = game.ResourceManager.make(PrefabsConfig.MiniGame_Bubble) as Node;
      areaOf(root).add(Object.assign(node, { name: `Bubble_Node_${bubble.place}`, x, y }));
      GameBubbleMethod.updateBubbleStatus(root, bubble);
    }
  }

  static nodeOf(root: RootOf<'GameBubble'>, { place }: BubbleItem): Node {
    return areaOf(root).find(`Bubble_Node_${place}`) as Node;
  }

  static updateBubbleStatus(root: RootOf<'GameBubble'>, bubble: BubbleItem): void {
    const look = bubble.isGood ? looks.good : bubble.hp > 1 ? looks.tough : looks.bad;
    const node = GameBubbleMethod.nodeOf(root, bubble);
    // Cheerful thoughts lie below gloomy ones, so that they don't catch their taps.
    node.zOrder = bubble.isGood ? 0 : 1;
    fill(node, {
      'HBox.Image': uiPicture(look),
      'HBox.Text': thought(bubble.text),
      'HBox.Lock': { visible: !bubble.isGood && bubble.hp > 1 },
      Image: { skin: uiPicture(look), visible: false },
    });
  }

  static clearBubbles(root: RootOf<'GameBubble'>): void {
    for (const node of areaOf(root).nodes) if (node.name !== 'MoveEndPos') node.destroy();
  }

  // ---- how they leave ----

  static burst(node: Node): void {
    node.mouseEnabled = false;
    tweens.to(node, { alpha: 0, scale: { x: 1.4, y: 1.4 } }, 150, { done: () => node.destroy() });
  }

  /** Lets all bubbles fly away, one after the other. */
  static flyToPoint(root: RootOf<'GameBubble'>, bubbles: readonly BubbleItem[], done: () => void): void {
    const end = areaOf(root).find('MoveEndPos');
    let left = bubbles.length;
    if (!left) return done();
    const arrive = (node: Node) => {
      node.visible = false;
      left--;
      if (!left) done();
    };
    for (const [i, bubble] of bubbles.entries()) {
      const node = GameBubbleMethod.nodeOf(root, bubble);
      fill(node, { HBox: { visible: false }, Image: { visible: true } });
      const to = { x: end.x, y: end.y, angle: 900 };
      const options = { delay: 200 * i, ease: ease.Quadratic.In, done: () => arrive(node) };
      tweens.to(node, to, Math.max(0, 1000 - 80 * i), options);
    }
  }

  static initTypeByA11y(bubbles: readonly BubbleItem[]): FocusItem[] {
    return bubbles.map((bubble) => ({
      ...entry(`Bubble_Node_${bubble.place}`, thought(bubble.text)),
      about: bubble,
    }));
  }
}
