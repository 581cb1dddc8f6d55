import { game } from '../../src/core/game.ts';
import { Button, Image, List, type Node, stage } from '../../src/engine/index.ts';
import { Panel } from '../../src/panels/Panel.ts';
import { type Box, boxOf, common, isIn, isRead, type ShownText, textsOf, weakTexts } from './legible.ts';

/** The least height and width of a button. */
const FINGER = 64;
/** The distance by which nodes may cover each other, and reach over their edges. */
const SLACK = 12;

/** Text that no player should see: values that are missing or weren't looked up. */
const CODE = /undefined|\bNaN\b|\[object|\bnull\b|\{\d+\}|\bText\w*\.\d/;

/** Faults of a screen that make it hard to see, to read or to press, one line each. Covered parts are left out. */
export async function faultsOf(screen: Node): Promise<string[]> {
  const all = shownIn(screen);
  const shown = all.slice(all.findLastIndex(coversAll) + 1);
  const weak = await weakTexts(screen, shown);
  const written = textsOf(shown);
  const readable = written.filter(isRead);
  const buttons = shown.filter(isOpen);
  const lines = [
    ...weak.map(([one, contrast]) => `${named(one)} has too little contrast: ${contrast.toFixed(1)}`),
    ...readable.filter(({ text }) => CODE.test(text.text)).map((one) => `${named(one)} shows a missing value or code`),
    ...written.filter(isOutside).map((one) => `${named(one)} doesn't fit into its row or the screen`),
    ...pairs(readable, (one, other) => writtenOver(one, other, shown)).map(
      ([one, other]) => `${named(other)} overlaps ${named(one)}`,
    ),
    ...buttons.filter((button) => isDead(button, screen)).map((button) => `${pathOf(button)} does nothing`),
    ...buttons.filter(isSmall).map((button) => `${pathOf(button)} is too small for a finger`),
    ...pairs(buttons, crossing).map(([one, other]) => `${pathOf(other)} overlaps ${pathOf(one)}`),
  ];
  return [...new Set(lines)];
}

const shownIn = (node: Node): Node[] => (node.visible && node.alpha ? [node, ...node.nodes.flatMap(shownIn)] : []);

const pairs = <T>(things: readonly T[], match: (one: T, other: T) => boolean): [T, T][] =>
  things.flatMap((one, i) =>
    things
      .slice(i + 1)
      .filter((other) => match(one, other))
      .map((other): [T, T] => [one, other]),
  );

const holds = (outer: Box, inner: Box): boolean =>
  outer.left <= inner.left + SLACK &&
  outer.top <= inner.top + SLACK &&
  outer.right >= inner.right - SLACK &&
  outer.bottom >= inner.bottom - SLACK;

const meet = (one: Box, other: Box): boolean => {
  const { left, top, right, bottom } = common(one, other);
  return right - left > SLACK && bottom - top > SLACK;
};

const isPicture = (node: Node): boolean => node instanceof Image && !!node.skin;

/** Whether a picture covers everything that was drawn before. */
const coversAll = (node: Node): boolean => isPicture(node) && holds(boxOf(node), boxOf(stage.root));

/** The path of a node from its screen. All rows of a list are the same. */
function pathOf(node: Node): string {
  const { parentNode } = node;
  if (!parentNode?.parentNode || parentNode.name === 'Canvas') return node.name;
  return `${pathOf(parentNode)}.${parentNode instanceof List ? '#' : node.name}`;
}

const named = ({ label, text }: ShownText): string => `${pathOf(label)} "${text.text}"`;

// ---- texts ----

/** The box of the text itself. Lines are higher, so that they don't touch each other. */
function bodyOf({ text }: ShownText): Box {
  const { left, top, right, bottom } = text.getBounds();
  const free = (bottom - top) / 5;
  return { left, top: top + free, right, bottom: bottom - free };
}

/** Whether text lies outside the row of its list, or outside the screen. */
function isOutside(one: ShownText): boolean {
  let node: Node | undefined = one.label;
  while (node?.parentNode && !(node.parentNode instanceof List)) {
    // Nodes that scroll or slide may lie outside.
    if (node.parentNode.clip) return false;
    node = node.parentNode;
  }
  return !!node && !holds(boxOf(node), bodyOf(one));
}

/** Whether two texts overlap. */
function writtenOver(one: ShownText, other: ShownText, shown: readonly Node[]): boolean {
  if (one.label === other.label) return false;
  const place = common(common(one.box, bodyOf(one)), common(other.box, bodyOf(other)));
  if (!meet(place, place)) return false;
  const between = shown.slice(shown.indexOf(one.label), shown.indexOf(other.label));
  return !between.some((node) => isPicture(node) && holds(boxOf(node), place));
}

// ---- buttons ----

/** Whether a finger on the middle of a button presses it. */
function isOpen(node: Node): boolean {
  const { x, y } = node.toStage(node.width / 2, node.height / 2);
  return node instanceof Button && isIn(stage.root.hit(x, y), node);
}

/** Whether the panel doesn't know a button. Those with an `onClick` of their own may know more than they name. */
function isDead({ name }: Node, screen: Node): boolean {
  const { curCtrl } = game.PanelManager;
  if (!(curCtrl instanceof Panel) || curCtrl.panel !== screen) return false;
  return curCtrl.onClick === Panel.prototype.onClick && !curCtrl.actionOf(name);
}

function isSmall(button: Node): boolean {
  const { left, top, right, bottom } = boxOf(button);
  return Math.min(right - left, bottom - top) < FINGER;
}

/** Whether two buttons overlap too much. A row that is a button may contain others. */
function crossing(one: Node, other: Node): boolean {
  const [a, b] = [boxOf(one), boxOf(other)];
  return meet(a, b) && !holds(a, b) && !holds(b, a);
}
