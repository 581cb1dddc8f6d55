import type { FocusItem } from '../../core/FocusItem.ts';
import { bottom, left, type MainButton, right } from './buttons.ts';

/** An entry of a spoken list, as it is found again after others have come or gone. */
export type Stop = Pick<FocusItem['gameObj'], 'name' | 'index' | 'id'>;

/** The entries through which one is reached, and that one. */
export type Way = readonly Stop[];

const keyOf = ({ id, index }: Stop): number | undefined => id ?? index;

/** Whether two are the same entry. Of some names there is only one. */
export const isSame = (one: Stop, other: Stop): boolean =>
  one.name === other.name && (keyOf(one) ?? keyOf(other)) === (keyOf(other) ?? keyOf(one));

const buttonIn = (list: string, { index, id }: MainButton): Stop => ({ name: `Button_${list}`, index, id });

const buildings: Stop = { name: 'BuildingListBtn' };
const allBuildings: Stop = { name: 'BuildingList_A11y' };

export const ways = {
  start: [{ name: 'OpenRoleBtn' }],
  buildings: [buildings],
  allBuildings: [buildings, allBuildings],
  building: (id: number): Way => [buildings, allBuildings, { name: 'Button_List_Building', id }],
  land: [buildings, { name: 'TerrainUnlockButton' }],
  more: [buttonIn('List_1', bottom.more)],
  visitors: [buttonIn('List_6', left.visitors)],
} as const;

/** The ways to the lists that aren't the first one. */
const above: Readonly<Record<string, Way>> = { List_2: ways.more, List_5: ways.buildings };

/** The way to the entry of a button. Buildings are only arranged by sight; there the finger finds their list. */
export const wayToButton = (list: string, button: MainButton): Way =>
  button === right.arrange ? ways.allBuildings : [...(above[list] ?? []), buttonIn(list, button)];
