import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { entry, type FocusItem, helpEntry, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { type State, said, stepCell } from './steps.ts';

export type Tier = Tables['ServerVipLevel'];

const shown = (): readonly Tier[] => game.VipManager.getServerVipShowList();
const total = (): number => game.VipManager.serverVipLevel;

export function serverTierState({ id, needExp }: Tier): State {
  if (game.VipManager.getServerVipList().includes(id)) return 'taken';
  return total() >= needExp ? 'ready' : 'locked';
}

/** The place of the next tier: the first one that can be collected, else the first that wasn't. */
function focus(): number {
  const states = shown().map(serverTierState);
  const ready = states.indexOf('ready');
  return Math.max(ready < 0 ? states.indexOf('locked') : ready, 0);
}

const reached = (): Tier | undefined => shown().findLast(({ needExp }) => total() >= needExp);

/** The progress between two tiers, from 0 to 1. */
function share(): number {
  const last = reached();
  if (!last) return 0;
  const next = shown()[shown().indexOf(last) + 1];
  return next ? Math.min((total() - last.needExp) / (next.needExp - last.needExp), 1) : 1;
}

function tierCell(row: Tier, index: number, isNext: boolean) {
  const state = serverTierState(row);
  const { List_1: rewards, ...cell } = stepCell(row, String(row.needExp), state, isNext);
  return {
    ...cell,
    Reached: { visible: state !== 'locked' },
    Name: nameOf(rewardsOf(row)[0]?.table),
    List_1: rewards.map((thing) => ({
      ...thing,
      Left: index > 1 ? thing.Icon : '',
      Right: index > 3 ? thing.Icon : '',
    })),
  };
}

export class ServerVipMethod extends PanelMethod {
  /** The last tier stands at the top. */
  static initUI(root: RootOf<'ServerVip'>): void {
    fill(root, { 'Bottom_3.Total': text(Show.townHas, total()) });
    const next = shown().find((row) => serverTierState(row) === 'locked');
    const list = root.find('Panel.List_2');
    list.array = shown()
      .map((row, index) => tierCell(row, index, row === next))
      .reverse();
    fill(root, {
      'Panel.Way': { height: list.height },
      'Panel.Way.ProgressBar': { width: list.height, y: list.height, value: share() },
    });
  }

  static scroll(root: RootOf<'ServerVip'>): void {
    const list = root.find('Panel.List_2');
    const row = list.cellAt(shown().length - 1 - focus());
    root.find('Panel').fill({ scrollY: row?.y ?? 0 });
  }

  static initMainByA11y(): FocusItem[] {
    return [
      entry('ServerVipBtn', text(Show.townRewards)),
      entry('Bottom_3', spoken(Say.townHas, total())),
      helpEntry(),
    ];
  }

  /** The next tier comes first; earlier ones come last. */
  static initTiersByA11y(): FocusItem[] {
    const tiers = shown().map((row, i, { length }) => {
      const words = [spoken(Say.townStep, row.id), ...ServerVipMethod.describe(row)];
      return rowEntry('Button_List_2', length - 1 - i, row, ...words);
    });
    return [...tiers.slice(focus()), ...tiers.slice(0, focus())];
  }

  static describe(row: Tier): string[] {
    const state = serverTierState(row);
    const rewards = game.ItemManager.getListTTSByItemList(rewardsOf(row));
    if (state !== 'locked') return [spoken(said[state]), rewards];
    const last = reached();
    const next = last ? game.JsonTool.findRow('ServerVipLevel', last.id + 1) : shown()[0];
    const missing = next ? spoken(Say.moreToNextStep, next.needExp - total()) : spoken(Say.highestTownStep);
    return [rewards, spoken(said.locked), spoken(Say.townHas, total()), spoken(Say.townAtStep, last?.id ?? 0), missing];
  }
}
