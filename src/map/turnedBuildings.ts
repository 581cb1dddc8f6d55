import { game } from '../core/game.ts';
import { readStored, writeStored } from '../core/storedRecord.ts';
import type { Building } from './Building.ts';

type Turned = { readonly ids: readonly number[] };
const none: Turned = { ids: [] };

// The server doesn't know which buildings the player has turned over, so the device keeps their ids for each role.

const place = (): string => `TurnedBuildings_${game.RoleManager.getServerId()}_${game.RoleManager.getRoleId()}`;

const turned = (): Turned['ids'] => readStored(place(), none)?.ids ?? none.ids;

export const isTurned = (id: number): boolean => turned().includes(id);

/** Keeps how a building stands now. Buildings that are gone are forgotten. */
export function keepTurned({ id, isFlip }: Building): void {
  if (isFlip === isTurned(id)) return;
  const others = turned().filter((other) => other !== id && game.SceneManager.getBuildingInfoById(other));
  writeStored(place(), { ids: isFlip ? [...others, id] : others } satisfies Turned);
}
