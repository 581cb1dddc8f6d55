import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { FocusItem } from '../../core/words.ts';

type Task = Tables['MainTaskCfg'];

/** Entries that main tasks ask for, by the kind of the task. */
export type Errands = Readonly<Record<number, (entry: FocusItem, task: Task) => boolean>>;

/** Entries with these names. */
export const at =
  (...names: readonly string[]) =>
  ({ gameObj }: FocusItem): boolean =>
    names.includes(gameObj.name);

/** The way of a player whom the main task has sent to a panel: by ear each list begins at what it asks for. */
export class Errand {
  /** The last level of the list. */
  #level = 0;
  /** Entries that were shown once. After that the player goes where they like. */
  readonly #shown = new Set<string>();

  constructor(private readonly errands: Errands) {}

  /** The finger has led the player to this level, where they stay at what it found. */
  leave(level: number): void {
    this.#level = level;
  }

  /** The place of the asked entry in a list that has just opened; else nothing. */
  find(list: readonly FocusItem[], level: number): number | undefined {
    if (level === this.#level) return undefined;
    this.#level = level;
    const task = game.RoleManager.getMainTaskInfo()?.MainTaskCfgData;
    const isAsked = task && this.errands[task.taskType];
    if (!isAsked || game.TaskManager.isMainTaskFinish()) return undefined;
    const place = list.findIndex((entry) => isAsked(entry, task));
    const { name, index = 0 } = list[place]?.gameObj ?? { name: '' };
    const key = `${level} ${name} ${index}`;
    if (!name || this.#shown.has(key)) return undefined;
    this.#shown.add(key);
    return place;
  }
}
