import type { FocusItem } from '../../core/words.ts';
import { bottom, left, type MainButton, right } from './buttons.ts';

/** The identity of an entry in a spoken list, by which it is found again after others have come or gone. */
export type Stop = Pick<FocusItem['gameObj'], 'name' | 'index' | 'id'>;

/** The entries that lead to one, and that one. */
export type Way = readonly Stop[];

const keyOf = ({ id, index }: Stop): number | undefined => id ?? index;

/** Whether two stops are the same entry. A stop without a number is the only one of its name. */
export const isSame = (one: Stop, other: Stop): boolean =>
  one.name === other.name && (keyOf(one) ?? keyOf(other)) === (keyOf(other) ?? keyOf(one));

const buttonIn = (list: string, { index, id }: MainButton): Stop => ({ name: `Button_${list}`, index, id });

const buildings: Stop = { name: 'BuildingListBtn' };
const allBuildings: Stop = { name: 'BuildingList_A11y' };

export const ways = {
  start: [{ name: 'OpenRoleBtn' }],
  task: [{ name: 'TaskBtn' }],
  buildings: [buildings],
  allBuildings: [buildings, allBuildings],
  building: (id: number): Way => [buildings, allBuildings, { name: 'Button_List_Building', id }],
  land: [buildings, { name: 'TerrainUnlockButton' }],
  more: [buttonIn('List_1', bottom.more)],
  visitors: [buttonIn('List_6', left.visitors)],
} as const;

/** The ways to all lists but the first one. */
const above: Readonly<Record<string, Way>> = { List_2: ways.more, List_5: ways.buildings };

/** The way to a button's entry. The button that arranges buildings has none; there the finger finds their list. */
export const wayToButton = (list: string, button: MainButton): Way =>
  button === right.arrange ? ways.allBuildings : [...(above[list] ?? []), buttonIn(list, button)];
