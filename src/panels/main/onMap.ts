import { game } from '../../core/game.ts';
import type { Node } from '../../engine/index.ts';
import type { Building } from '../../managers/town/needs.ts';

/** The scale at which a building shows that the player is led to. */
export const NEAR = 0.9;

export function buildingOf({ name }: Node): Building | undefined {
  const cell = name.startsWith('building') ? game.BuildingManager.getGridByName(name) : undefined;
  return cell && game.BuildingManager.getUtil('Home')?.getBuildingByGrid(cell.x, cell.y);
}

export const buildingUnder = (node: Node | undefined): Building | undefined =>
  node && (buildingOf(node) ?? buildingUnder(node.parentNode));

/** The place of the visitor to whom a node belongs, from 1 to 3. */
export const visitorOf = ({ name, parentNode }: Node): number =>
  name === 'ClickArea' ? Number(/^Visit_Npc_(\d)$/.exec(parentNode?.name ?? '')?.[1] ?? 0) : 0;
