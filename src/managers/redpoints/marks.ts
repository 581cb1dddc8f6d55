import { game } from '../../core/game.ts';
import type { DotOptions, News, NewsRule } from '../../core/News.ts';
import { Say } from '../../core/named.gen.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { type FocusItem, spoken } from '../../core/words.ts';
import { List, listRow, Node } from '../../engine/index.ts';
import { waitingIn } from './news.ts';

type Panel = Pick<PanelControl, 'name' | 'panel' | 'news'>;

/** Paths of nodes in the cells of a list begin with the list's name. */
const isInList = (path: string): boolean => path.startsWith('List');

const first = (path: string): string => path.replace(/\..*/, '');
const last = (path: string): string => path.replace(/.*\./, '');
/** The path within a cell; nothing for the cell itself. */
const inside = (path: string): string => path.slice(first(path).length + 1);

const marksIn = (news: News) =>
  Object.entries(news).map(([path, mark]) => {
    const { eye, ear = eye, look = {} } = typeof mark === 'function' ? { eye: mark } : mark;
    return { path, eye, ear, look };
  });

// ---- for the eye ----

/**
 * The key of a cell's dot names its slot, since a cell that scrolls away comes back with another row.
 * In a list within a cell of another list, that one's slot belongs to it.
 */
function slot(root: string, cell: Node): string {
  const list = cell.parentNode;
  const outer = list && listRow(list)?.cell;
  return `${outer ? slot(root, outer) : root}_${list?.name}_${list?.nodes.indexOf(cell)}`;
}

/** The dot is a quiet one unless something finished waits there. */
function draw(key: string, node: Node | undefined, isDue: () => unknown, look: DotOptions): void {
  if (node && isDue()) game.RedPointManager.addRedPoint(key, node, { ...look, isQuiet: !waitingIn(isDue) });
  else game.RedPointManager.removeRedPoint(key);
}

function drawInCell({ panel, news }: Panel, cell: Node, isOther = false): void {
  const record = cell.dataSource.data ?? cell.dataSource;
  for (const { path, eye, look } of marksIn(news)) {
    if (!eye || first(path) !== cell.parentNode?.name) continue;
    const key = `${slot(panel.name, cell)}_${inside(path)}`;
    // The cell may still carry the dot of its last row.
    if (isOther) game.RedPointManager.removeRedPoint(key);
    const node = inside(path) ? cell.find(inside(path)) : cell;
    draw(key, node, () => eye(record), typeof look === 'function' ? look(record) : look);
  }
}

/** The cells that show on a node, of all lists. */
const cellsOn = (node: Node): Node[] =>
  node.nodes.flatMap((child) => (child.visible ? [...(child.dataSource ? [child] : []), ...cellsOn(child)] : []));

/** Updates the dots of a cell that has just been drawn; without a cell, those of the whole panel. */
export function handleRedPoint(ctrl: Panel, cell?: unknown): void {
  if (cell instanceof Node && cell.dataSource) return drawInCell(ctrl, cell, true);
  const { panel, news } = ctrl;
  for (const { path, eye, look } of marksIn(news))
    if (eye && !isInList(path))
      draw(`${panel.name}_${last(path)}`, panel.find(path), () => eye(undefined), look as DotOptions);
  for (const shown of cellsOn(panel)) drawInCell(ctrl, shown);
}

const listsIn = (node: Node): List[] => [...(node instanceof List ? [node] : []), ...node.nodes.flatMap(listsIn)];

/** Reports the paths that lead nowhere. Every list has a cell from the start. */
export function checkNews({ panel, news }: Panel): void {
  const lists = new Map(listsIn(panel).map((list) => [list.name, list]));
  for (const { path, eye } of marksIn(news)) {
    const cell = lists.get(first(path))?.nodes[0];
    if (eye && (!cell || path.includes('.'))) (cell ?? panel).find(cell ? inside(path) : path);
  }
}

// ---- for the ear ----

const entryOf = (path: string): string => (isInList(path) ? `Button_${first(path)}` : last(path));

/** Adds the news to the words of each entry. Entries that no rule names stay as they are. */
export function handleRedPointByA11y(panel: PanelKey, entries: readonly FocusItem[] = []): void {
  const marks = marksIn(game.PanelManager.getPanelCtrl(panel)?.news ?? {});
  for (const entry of entries) {
    const { gameObj, data } = entry;
    const rules = marks.flatMap(({ path, ear }) => (ear && entryOf(path) === gameObj.name ? [ear] : []));
    if (!rules.length) continue;
    const said = rules.reduce<ReturnType<NewsRule>>((found, rule) => found || rule(data), false);
    entry.RedPointTTS = said ? spoken(said === true ? Say.newMark : said) : undefined;
  }
}
